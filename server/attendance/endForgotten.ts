import { LONGEST_STRETCH_MS } from '#common/attendance/longestStretch.ts'
import { inCalendar } from '#common/calendar/inCalendar.ts'
import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { workPeriods } from '#common/calendar/workTime.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { endWork, takeOpenRecord } from '#server/attendance/clock.ts'
import { textIn } from '#server/attendance/copy.ts'
import { readWorkIntervals } from '#server/calendar/shared/readWorkIntervals.ts'
import { findPeople, readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { readPresence } from '#server/core/live/presence.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

export const endForgottenWork = job('endForgottenWork', { everyMinutes: 15 })

const HOUR_MS = 3_600_000

/** What counts where nothing was planned, and the person has been here again since. */
const USUAL_MS = 8 * HOUR_MS

/** Some begin hours before what was planned, and many stay for longer. */
const LEEWAY_MS = 4 * HOUR_MS

interface Begun {
  start: number
  /** When the work ends that was planned for then, if any was. */
  planned?: number
  /** When the person was here last. */
  seen?: number
}

/** When work has ended out of which nobody has clocked, or nothing while it may still go on. */
export function forgottenEnd({ start, planned, seen = start }: Begun, now: number) {
  if (now < Math.max(start + LONGEST_STRETCH_MS, (planned ?? 0) + LEEWAY_MS)) return
  return planned ?? (seen < start + LONGEST_STRETCH_MS ? Math.max(seen, start) : start + USUAL_MS)
}

/** Ends what somebody has forgotten to end, and tells them until when it counts. */
export async function endIfForgotten({ employee_email, clock_in_at }: RecordOf<'AttendanceRecord'>, c: Changing) {
  const start = Date.parse(clock_in_at)
  const now = Date.now()
  if (now < start + LONGEST_STRETCH_MS) return
  const { workspace } = c.caller
  const [person] = await findPeople(c.queries, [employee_email])
  const [[stored], presence, intervals] = await Promise.all([
    c.list('WorkspaceSchedule', { limit: 1 }),
    readPresence(c.queries, person ? [person.id] : []),
    readWorkIntervals(c, {
      workspace,
      people: [employee_email],
      from: new Date(start),
      to: new Date(start + LONGEST_STRETCH_MS),
    }),
  ])
  const own = intervals.get(employee_email)!
  const schedule = normalizeWorkspaceSchedule(stored, 'UTC')
  const [next] = stored || own.shifts.length ? workPeriods(schedule, new Date(start), own) : []
  const planned = next && next.start < start + LEEWAY_MS ? next.end : undefined
  const { lastSeenAt } = presence[employee_email] ?? {}
  const end = forgottenEnd({ start, planned, seen: lastSeenAt ? new Date(lastSeenAt).getTime() : undefined }, now)
  const open = end && (await takeOpenRecord(c, workspace, employee_email))
  if (!open || open.clock_in_at !== clock_in_at) return
  await endWork(c, workspace, open.id, end)
  if (!person) return
  const timeZone = timeZoneOf(await readAccount(c.queries, person.id)) ?? schedule.timezone
  const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23', timeZone } as const
  const moment = { month: 'long', day: 'numeric', ...clock, ...inCalendar(stored?.default_calendar) } as const
  await c.start(notify, {
    to: [person.id],
    event: 'reminders',
    type: 'CLOCKED_OUT',
    title: inEachLanguage(language => textIn(language)('You did not clock out')),
    message: inEachLanguage(language =>
      textIn(language)('Your work counts until {0}.', formatDate(end, language, moment)),
    ),
    url: '/Attendance?section=hours',
    workspace,
  })
}
