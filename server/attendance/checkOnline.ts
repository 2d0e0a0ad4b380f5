import type { OnlineCheck } from '#common/attendance/records.ts'
import { normalizeWorkspaceSchedule, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { isWorkTime, type WorkIntervals, workPeriods } from '#common/calendar/workTime.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'
import { textIn } from '#server/attendance/copy.ts'
import { openPosts } from '#server/attendance/leave/posts.ts'
import { listParticipants } from '#server/attendance/participants.ts'
import { readWorkIntervals } from '#server/calendar/shared/readWorkIntervals.ts'
import { readAccounts } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { openTimeSince, type Outage, readOutages } from '#server/core/jobs/outages.ts'
import { readPresence } from '#server/core/live/presence.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { inEachLanguage, notify, type Telling } from '#server/notifications/shared/notify.ts'

export const checkOnline = job('checkOnline', { everyMinutes: 1 })

const DAY_MS = 86_400_000

/** For how many minutes of the work that is under way somebody has been gone. None while they do not have to be there. */
export function missedMinutes(
  schedule: WorkSchedule,
  lastSeenAt: string,
  person: WorkIntervals | undefined,
  now = Date.now(),
  outages: readonly Outage[] = [],
) {
  // Most people are asked about at night, and have no shifts then.
  if (!person?.shifts.length && !isWorkTime(schedule, new Date(now))) return 0
  let [begun, ended] = [0, 0]
  for (const { start, end } of workPeriods(schedule, new Date(now - DAY_MS), person)) {
    if (start > now) return 0
    if (start !== ended) begun = start // else the same work goes on, past midnight
    if (end > now) return Math.floor(openTimeSince(Math.max(begun, Date.parse(lastSeenAt)), outages, now) / 60_000)
    ended = end
  }
  return 0
}

/** Tells everybody once who has been gone for too long while they should be working. */
export async function checkWorkspace({ offlineMinutes, channels, message }: OnlineCheck, c: Changing) {
  const { workspace } = c.caller
  const switchedOff = { app_key: ['rollcall', 'office'], is_enabled: false }
  if ((await c.list('WorkspaceApp', { query: switchedOff, limit: 1 })).length) return
  const posts = await openPosts(c)(workspace)
  const people = await listParticipants(c, posts)
  const presence = await readPresence(
    c.queries,
    people.map(({ id }) => id),
  )
  const notices = await c.list('AbsenceNotice', { limit: 100_000 })
  const told = new Set(notices.map(({ employee_email, since }) => `${employee_email} ${since}`))
  const latest = Date.now() - offlineMinutes * 60_000
  const gone = people.flatMap(({ id, email }) => {
    const { isOnline, lastSeenAt } = presence[email] ?? {}
    if (isOnline || !lastSeenAt) return []
    const since = new Date(lastSeenAt).toISOString()
    return Date.parse(since) > latest || told.has(`${email} ${since}`) ? [] : { id, email, since }
  })
  if (!gone.length) return

  const [stored] = await c.list('WorkspaceSchedule', { limit: 1 })
  const schedule = normalizeWorkspaceSchedule(stored, await readTimeZone(c.queries, workspace))
  const now = new Date()
  const emails = gone.map(({ email }) => email)
  const intervals = await readWorkIntervals(c, {
    workspace,
    people: emails,
    from: new Date(now.getTime() - DAY_MS),
    to: new Date(now.getTime() + 1),
  })
  const outages = await readOutages(c.queries, workspace)
  const missed = gone.flatMap(person => {
    const minutes = missedMinutes(schedule, person.since, intervals.get(person.email), now.getTime(), outages)
    return minutes >= offlineMinutes ? { ...person, minutes } : []
  })
  const accounts = await readAccounts(
    c.queries,
    missed.map(({ id }) => id),
  )
  const nameOf = new Map(accounts.map(({ id, full_name, email }) => [id, full_name || email]))
  for (const { id, email, since, minutes } of missed) {
    const notice = { employee_email: email, since }
    const known = notices.find(each => each.employee_email === email)
    if (known) await c.asSystem.update('AbsenceNotice', known.id, notice)
    else await c.asSystem.create('AbsenceNotice', { id: fixedId(workspace, `absence of ${id}`), ...notice })

    const inPersian = /\p{Script=Arabic}/u.test(message)
    const count = inPersian ? toPersianDigits(String(minutes)) : String(minutes)
    const telling: Telling = {
      to: [id],
      event: 'reminders',
      type: 'ONLINE_CHECK',
      title: inEachLanguage(language => textIn(language)('You were not there')),
      message: message.replaceAll('{name}', () => nameOf.get(id) ?? email).replaceAll('{minutes}', count),
      url: '/Attendance',
      workspace,
    }
    if (channels.notification) await c.start(notify, telling)
    const ways = (['email', 'sms'] as const).filter(way => channels[way])
    if (ways.length) await c.start(notify, { ...telling, ways, isAlone: !channels.notification })
  }
}
