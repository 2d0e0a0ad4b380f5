import { Link } from 'react-router'
import '#client/meetings/meetings.css'
import { LinkedText } from '#client/chat/shared/message/LinkedText.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useNextMeetings } from '#client/meetings/coming/useNextMeetings.ts'
import { useText } from '#client/meetings/copy.ts'
import { MeetFaces } from '#client/meetings/list/MeetFaces.tsx'
import { useMeetingAttendance } from '#client/meetings/shared/useMeetingAttendance.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import { meetingEndTime } from '#common/meetings/isMeetingOver.ts'

const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
/** Later ones are named by their day. */
const SOON_MINUTES = 120

/** The next meeting, with the way into it. */
export default function MeetWidget({ widget, rows }: WidgetProps) {
  const t = useText()
  const { meetings, answerOf, ...read } = useNextMeetings()
  const [next] = meetings
  return (
    <WidgetContent from={read} isFilled={!!next} empty={t('No meetings ahead.')}>
      {next && <Ticket meeting={next} answered={answerOf(next)} isSmall={rows === 1} />}
      {next && rows > 3 && widget.variant !== 'brief' && <MeetingWork meeting={next} />}
    </WidgetContent>
  )
}

interface TicketProps {
  meeting: RecordOf<'Meeting'>
  answered?: string
  isSmall: boolean
}

function Ticket({ meeting, answered, isSmall }: TicketProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { canJoin, busy, join } = useMeetingAttendance(meeting, answered)
  const { id, title, start_at } = meeting
  const minutes = Math.ceil((Date.parse(start_at!) - useMinute() * 60_000) / 60_000)
  const status =
    minutes <= 0
      ? t('Live now')
      : minutes < SOON_MINUTES
        ? t('In {0}', sayShortly(minutes, language))
        : formatDate(
            start_at,
            isSmall ? { weekday: 'short', day: 'numeric', month: 'short', ...clock } : { weekday: 'long' },
          )
  return (
    <div className="meeting-ticket" data-small={isSmall}>
      <time
        dateTime={start_at!}
        aria-label={formatDate(start_at, { dateStyle: 'full' })}
        className="meeting-ticket-day"
      >
        <small>{formatDate(start_at, { month: 'short' })}</small>
        <b>{formatDate(start_at, { day: 'numeric' })}</b>
      </time>
      <div>
        <small>{status}</small>
        <h3>
          <Link to={createPageUrl('Meet', { meeting: id })} dir="auto">
            {title}
          </Link>
        </h3>
        <p>
          <span>
            {formatDate(start_at, clock)} – {formatDate(meetingEndTime(meeting), clock)}
          </span>
          <MeetFaces meeting={meeting} />
        </p>
      </div>
      {canJoin ? (
        <Button size={isSmall ? 'sm' : 'default'} busy={busy === 'join'} onClick={() => void join()}>
          {t('Prepare to join')}
        </Button>
      ) : (
        <Button variant="secondary" size={isSmall ? 'sm' : 'default'} asChild>
          <Link to={createPageUrl('Meet', { meeting: id })}>{t('Open')}</Link>
        </Button>
      )}
    </div>
  )
}

/** What it is about, and the tasks that were made in its calls. */
function MeetingWork({ meeting: { id, agenda } }: { meeting: RecordOf<'Meeting'> }) {
  const background = useTaskBackground()
  const calls = useRecords('CallSession', {
    query: { scope_type: 'MEETING', scope_id: id },
    sort: '-created_date',
    limit: 5,
  }).records.map(call => call.id)
  const { records: tasks } = useRecords(
    'Task',
    calls.length
      ? { query: { source_call_id: calls }, sort: '-updated_date', projection: 'task_list', limit: 2 }
      : null,
  )
  return (
    <>
      {tasks.map(task => (
        <WidgetRow
          key={task.id}
          to={taskAddress(task.id)}
          state={{ taskModalBackground: background }}
          mark={<RiridaPlainTasks size={16} />}
          title={task.title}
        />
      ))}
      {agenda && (
        <p dir="auto" className="meeting-agenda">
          <LinkedText text={agenda} />
        </p>
      )}
    </>
  )
}
