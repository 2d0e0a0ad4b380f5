import type { RecordOf } from '#common/core/records.ts'
import type {} from '#common/meetings/records.ts'
import { transcriptTurnsFromRows, type TranscriptSegment } from '#common/transcripts/transcriptTurnsFromRows.ts'
import type { Reading } from '#server/core/feature.ts'
import { listInvited } from '#server/meetings/shared/series.ts'

/** Something that was said, as a model reads it: it names a line by its number. */
export interface Line extends TranscriptSegment {
  number: number
}

export interface Talk {
  call: RecordOf<'CallSession'>
  lines: Line[]
  /** What it was to be about. */
  agenda?: string
  /** Whom the assistant may name as the owner of a task, by address. */
  people: { email: string; name: string }[]
}

/** More than anybody says in a day. */
const all = 20_000

const lengthOf = (lines: TranscriptSegment[]) => lines.reduce((sum, { text }) => sum + text.length, 0)

/**
 * All that was said in a call, in its order. Where it was written down both while people spoke and from a recording, the
 * more complete of the two counts, unless one is named, or lines of it are `cited`: the same words would else stand there twice.
 */
export async function readTalk(
  c: Pick<Reading, 'get' | 'list'>,
  callId: string,
  source?: TranscriptSegment['source'],
  cited: readonly string[] = [],
): Promise<Talk> {
  const [call, rows, participants] = await Promise.all([
    c.get('CallSession', callId),
    c.list('CallTranscript', { query: { call_id: callId, source }, sort: 'created_date', limit: all }),
    c.list('CallParticipant', { query: { call_id: callId }, limit: 1000 }),
  ])
  const segments = transcriptTurnsFromRows(rows, participants, 'Somebody', 'en')
  const of = (wanted: TranscriptSegment['source']) => segments.filter(line => line.source === wanted)
  const named = source ?? segments.find(({ id }) => cited.includes(id))?.source
  const lines = of(named ?? (lengthOf(of('OPENAI_STT')) > lengthOf(of('LIVE')) ? 'OPENAI_STT' : 'LIVE'))
  const { agenda, invited } = await readPlan(c, call)
  const people = [
    ...participants.map(({ user_email, user_name }) => ({ email: user_email, name: user_name })),
    ...invited.map(({ user_email, display_name }) => ({ email: user_email, name: display_name })),
  ].filter(({ email }, at, all) => email.includes('@') && all.findIndex(other => other.email === email) === at)
  return { call, lines: lines.map((line, at) => ({ ...line, number: at + 1 })), people, agenda }
}

/** Of a meeting, also those who were invited and did not come: somebody may have left them a task. */
async function readPlan(c: Pick<Reading, 'list'>, { scope_type, scope_id }: Talk['call']) {
  const [meeting] = scope_type === 'MEETING' ? await c.list('Meeting', { query: { id: scope_id }, limit: 1 }) : []
  if (!meeting) return { invited: [] }
  return { agenda: meeting.agenda, invited: await listInvited(c, meeting) }
}

export const writeLine = ({ number, speaker, text }: Line) =>
  `[${number}] ${speaker}: ${text.replace(/\s+/g, ' ').trim()}`

/** Longer talks go to a model in pieces of so many letters, each of them whole lines. */
const PIECE = 30_000

export function cutIntoPieces(lines: Line[], most = PIECE) {
  const pieces: Line[][] = []
  let length = Infinity
  for (const line of lines) {
    length += writeLine(line).length
    if (length > most) {
      pieces.push([])
      length = writeLine(line).length
    }
    pieces.at(-1)!.push(line)
  }
  return pieces
}
