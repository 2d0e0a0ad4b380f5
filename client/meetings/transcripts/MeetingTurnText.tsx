import { Fragment } from 'react'
import type { TranscriptTurn } from '#common/transcripts/groupTranscriptSegments.ts'

/** When something was said. */
export const CLOCK = { hour: '2-digit', minute: '2-digit', second: '2-digit' } as const

/** What somebody has said in one go. Each part of it can be found from elsewhere. */
export function MeetingTurnText({ turn }: { turn: TranscriptTurn }) {
  return (
    <p dir="auto">
      {turn.segments.map(({ id, language, text }, at) => (
        <Fragment key={id}>
          {at > 0 && ' '}
          <span data-meeting-turn={id} tabIndex={-1} lang={language ?? undefined}>
            {text}
          </span>
        </Fragment>
      ))}
    </p>
  )
}

/** Shows where something was said. */
export function focusMeetingTurn(container: HTMLElement | null, id: string) {
  const said = container?.querySelector<HTMLElement>(`[data-meeting-turn="${CSS.escape(id)}"]`)
  said?.focus({ preventScroll: true })
  said?.scrollIntoView({ block: 'nearest' })
}
