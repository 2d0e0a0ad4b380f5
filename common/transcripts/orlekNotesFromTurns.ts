import type { TranscriptSegment } from '#common/transcripts/transcriptTurnsFromRows.ts'

/** What the assistant was asked to write down, and the words that it has taken. */
export interface OrlekNote {
  request: TranscriptSegment
  excerpts: { turn: TranscriptSegment; quote: string }[]
  /** Empty if it says no more than the quotes. */
  formalText: string
}

/** Only what was really said counts as written down. */
export function orlekNotesFromTurns(segments: readonly TranscriptSegment[]) {
  const known = new Map(segments.map(segment => [segment.id, segment]))
  return segments.flatMap((request): OrlekNote[] => {
    const note = request.metadata?.orlek_note
    if (note?.status === 'awaiting') return [{ request, excerpts: [], formalText: '' }]
    if (note?.status !== 'saved' || !note.excerpts?.length) return []
    const excerpts = note.excerpts.flatMap(({ turnId, quote }) => {
      const turn = known.get(turnId)
      return turn && quote.trim() && turn.text.includes(quote) ? [{ turn, quote }] : []
    })
    if (excerpts.length < note.excerpts.length) return []
    const formalText = note.formalText?.trim() ?? ''
    const isRepeated = formalText === excerpts.map(({ quote }) => quote).join(' ')
    return [{ request, excerpts, formalText: isRepeated ? '' : formalText }]
  })
}
