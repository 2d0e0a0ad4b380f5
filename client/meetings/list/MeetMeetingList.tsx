import { type ReactNode, useId } from 'react'

interface MeetMeetingListProps<Row> {
  title: string
  /** What it says without any. Without this it is not there then. */
  empty?: ReactNode
  meetings: readonly Row[]
  /** Beside the title. */
  action?: ReactNode
  draw: (meeting: Row, index: number) => ReactNode
}

/** Some of the meetings under a title. */
export function MeetMeetingList<Row>({ title, empty, meetings, action, draw }: MeetMeetingListProps<Row>) {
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
