/*
 * Merges the person's meetings and due tasks of seven days into one list sorted by time. Both are
 * read as records with limits of their own, brought to the same shape, sorted by their instant and
 * only then cut to the limit. Two clocks are at work: tasks follow the day of the device, meetings
 * the time zone of the profile, and each is labelled against its own today.
 */
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useClock, useMinute, useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { UnreadWidget } from '#client/dashboards/work/widgets/UnreadWidget.tsx'
import { useWorkTasks } from '#client/dashboards/work/widgets/useWorkTasks.ts'
import { useMeetingAnswers } from '#client/meetings/shared/useMeetingAnswers.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { addDays, toDayKey } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { taskDueDateKey } from '#common/tasks/taskVocabulary.ts'

const HALF_HOUR = 30
/**
 * Today counts too, so six days ahead make seven.
 */
const DAYS_AHEAD = 6

/** One's own meetings and the tasks that are due, in the order in which they come. */
export function Agenda({ limit }: { limit: number }) {
  const t = useText()
  const today = useToday()
  // Rounded down to the half hour, so that the query for meetings changes twice an hour and not
  // every minute. At 10:50 it asks from 10:30, and a meeting that ended at 10:40 is still listed.
  const now = new Date(Math.floor(useMinute() / HALF_HOUR) * HALF_HOUR * 60_000).toISOString()
  const dayLabel = useDayLabel()
  const { formatDate, dayOf } = useDates()
  const timeZone = useTimeZone()
  // Tasks are due by the day of the device. Meetings have their time, and so their day, by the clock of the profile.
  const meetingsToday = useClock(() => dayOf(Date.now()))
  // The last second of the seventh day in the time zone of the profile: from 3 March this is the
  // end of 9 March there.
  const lastMoment = instantIn(timeZone, addDays(meetingsToday, DAYS_AHEAD), '23:59:59')
  const tasks = useWorkTasks({
    query: { is_completed: false },
    where: [
      { field: 'is_archived', texts: ['true'], isNot: true },
      { field: 'due_date', texts: [today, addDays(today, DAYS_AHEAD)], isRange: true },
    ],
    sort: 'due_date',
    limit: 12,
  })
  // Asks by the end, so a meeting that is under way stays in the list. As text, "9" sorts after
  // any instant of our years and leaves the range open.
  const meetings = useRecords('Meeting', {
    where: [
      { field: 'end_at', texts: [now, '9'], isRange: true },
      { field: 'start_at', texts: ['', lastMoment.toISOString()], isRange: true },
    ],
    sort: 'start_at',
    limit: 20,
  })
  const { answerOf, isLoading } = useMeetingAnswers(meetings.records)
  // Declined meetings can only be dropped once the answers are known, so until then no meeting is
  // shown. As this happens after reading, the limit of 20 leaves some to spare.
  const coming = isLoading ? [] : meetings.records.filter(meeting => answerOf(meeting) !== 'DECLINED')

  const items = [
    ...coming.map(({ id, title, start_at }) => {
      const day = dayOf(start_at!)
      const time = formatDate(start_at, { timeStyle: 'short' })
      // A meeting of today shows its time, a later one its day.
      const when = day === meetingsToday ? time : dayLabel(day, meetingsToday, { weekday: 'short' })
      return { id, title, at: start_at!, when, to: createPageUrl('Meet', { meeting: id }), icon: RiridaPlainMeet }
    }),
    ...tasks.records.map(task => {
      const day = taskDueDateKey(task, toDayKey)
      // Measured against the day of the device, not meetingsToday, because the due date was asked
      // for by that day.
      const when = dayLabel(day, today, { weekday: 'short' })
      // What is due on a day has until its end.
      const at = new Date(`${day}T23:59:59`).toISOString()
      return { id: task.id, title: task.title, at, when, to: taskAddress(task.id), icon: RiridaPlainTasks }
    }),
  ].toSorted((one, other) => one.at.localeCompare(other.at))

  // A list that already has records is shown even while it loads again or after an error. One that
  // has none and is loading or failed holds back the whole widget, so that the agenda never passes
  // for complete; tasks are looked at first.
  const unread = [tasks, meetings].find(({ records, isLoading, error }) => !records.length && (isLoading || error))
  if (unread) return <UnreadWidget {...unread} />
  if (!items.length) return <p className="dash-none">{t('Nothing is planned for the next days.')}</p>
  return (
    <ul className="dash-agenda">
      {items.slice(0, limit).map(({ id, title, when, to, icon: Icon }) => (
        <li key={id}>
          <Link to={to} onPointerEnter={preloadTaskDetail}>
            <time>{when}</time>
            <Icon size={14} aria-hidden />
            <bdi>{title}</bdi>
          </Link>
        </li>
      ))}
    </ul>
  )
}
