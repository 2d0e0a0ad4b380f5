import { type ReactNode, useId } from 'react'
import type { RecordOf } from '#common/core/records.ts'

interface MeetMeetingListProps {
  title: string
  /** What it says without any. Without this it is not there then. */
  empty?: ReactNode
  meetings: readonly RecordOf<'Meeting'>[]
  /** Beside the title. */
  action?: ReactNode
  draw: (meeting: RecordOf<'Meeting'>, index: number) => ReactNode
}

/** Some of the meetings under a title. */
export function MeetMeetingList({ title, empty, meetings, action, draw }: MeetMeetingListProps) {
  const id = useId()
  if (!meetings.length && !empty) return null
  return (
    <section aria-labelledby={id} className="meeting-list">
      <header>
        <h2 id={id}>{title}</h2>
        {action}
      </header>
      {meetings.length ? <ul>{meetings.map(draw)}</ul> : <p className="text-muted">{empty}</p>}
    </section>
  )
}
