import '#client/meetings/meetings.css'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useClock } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useNextMeetings } from '#client/meetings/coming/useNextMeetings.ts'
import { useText } from '#client/meetings/copy.ts'
import { MeetFaces } from '#client/meetings/list/MeetFaces.tsx'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'

const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const

/** The meetings that come next, by their time. */
export default function UpcomingWidget({ rows }: WidgetProps) {
  const t = useText()
  const { formatDate, dayOf } = useDates()
  const today = useClock(() => dayOf(Date.now()))
  const dayLabel = useDayLabel()
  const { meetings, ...read } = useNextMeetings()
  return (
    <WidgetContent from={read} isFilled={meetings.length > 0} empty={t('No meetings ahead.')}>
      {meetings.slice(0, Math.min(rows, 5)).map(meeting => (
        <WidgetRow
          key={meeting.id}
          to={createPageUrl('Meet', { meeting: meeting.id })}
          mark={<time className="meeting-start">{formatDate(meeting.start_at, clock)}</time>}
          title={meeting.title}
          detail={
            <span className="flex items-center gap-sm">
              <MeetFaces meeting={meeting} />
              {dayLabel(dayOf(meeting.start_at!), today)}
            </span>
          }
        />
      ))}
    </WidgetContent>
  )
}
