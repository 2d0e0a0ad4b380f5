import { downloadBlob } from '#client/core/files/downloads.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import { CLOCK } from '#client/meetings/transcripts/MeetingTurnText.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { OrlekNote } from '#common/transcripts/orlekNotesFromTurns.ts'

interface OrlekNotesPanelProps {
  callId: string
  notes: readonly OrlekNote[]
  /** People still talk, and may say what they want written down. */
  isLive: boolean
  isLoading: boolean
  /** Why the assistant has not looked through what was said last. */
  error?: unknown
  onRetry: () => void
  /** Shows where it was said. */
  onSource: (segmentId: string) => void
}

/** What people have asked the assistant to write down, in the words that were said. */
export function OrlekNotesPanel(props: OrlekNotesPanelProps) {
  const { callId, notes, isLive, isLoading, error, onRetry, onSource } = props
  const t = useText()
  const { formatDate } = useDates()
  const clock = (time: number) => formatDate(time, CLOCK)
  const written = notes.filter(({ excerpts }) => excerpts.length)

  function download() {
    const blocks = written.map(({ request, formalText, excerpts }) =>
      [
        `${t('Requested by')} ${request.speaker} ${clock(request.time)}`,
        ...(formalText ? [formalText, t('Original wording')] : []),
        ...excerpts.map(({ turn, quote }) => `${turn.speaker} · ${clock(turn.time)}\n${quote}`),
      ].join('\n'),
    )
    const file = new Blob([blocks.join('\n\n')], { type: 'text/plain;charset=utf-8' })
    return attempt(() => downloadBlob(file, `orlek-meeting-notes-${callId}.txt`), {
      failed: t('The file could not be saved'),
    })
  }
  const problem = !!error && <ErrorNotice error={error} onRetry={onRetry} />
  if (!notes.length)
    return (
      problem || (
        <p className="text-muted">
          {isLoading
            ? t('Reading the transcript…')
            : t('During transcription, ask Orlek to write something down. Your notes will appear here.')}
        </p>
      )
    )
  return (
    <>
      {problem}
      {written.length > 0 && (
        <Button variant="outline" size="sm" onClick={() => void download()}>
          {t('Download notes')}
        </Button>
      )}
      <ul>
        {notes.map(({ request, formalText, excerpts }) => (
          <li key={request.id}>
            <small>
              {t('Requested by')} <bdi>{request.speaker}</bdi> · {clock(request.time)}
            </small>
            {formalText && (
              <>
                <p dir="auto" className="whitespace-pre-line">
                  {formalText}
                </p>
                <small>{t('Original wording')}</small>
              </>
            )}
            {excerpts.map(({ turn, quote }) => (
              <blockquote key={`${turn.id} ${quote}`}>
                <p dir="auto" lang={turn.language ?? undefined}>
                  {quote}
                </p>
                <Button variant="link" size="sm" onClick={() => onSource(turn.id)}>
                  {t('View in transcript')} · <bdi>{turn.speaker}</bdi> {clock(turn.time)}
                </Button>
              </blockquote>
            ))}
            {!excerpts.length && (
              <p className="text-muted">
                {isLive ? t('Waiting for the passage to write down.') : t('The passage to write down was unclear.')}
              </p>
            )}
          </li>
        ))}
      </ul>
    </>
  )
}
