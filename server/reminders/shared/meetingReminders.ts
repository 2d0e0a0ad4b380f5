import type { RecordOf } from '#common/core/records.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { hasTakenPlace } from '#common/meetings/isMeetingOver.ts'
import { meetingBegins } from '#server/calls/shared/newsOfCall.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { listInvited, listSeries, nameOf } from '#server/meetings/shared/series.ts'
import { timeFor } from '#server/meetings/shared/timeFor.ts'
import { inEachLanguage, notify, type Telling } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/reminders/copy.ts'
import { planReminder } from '#server/reminders/shared/planReminders.ts'

type Meeting = RecordOf<'Meeting'>

const dueAt = ({ start_at }: Meeting, minutesBefore: number) => Date.parse(start_at ?? '') - minutesBefore * 60_000

/**
 * Brings the reminders that somebody has of a series, or of its only meeting, in line with it. There is one for each time
 * before, and it stands at the next meeting.
 */
export async function keepMeetingReminders(
  c: Changing,
  account: string,
  series: Meeting[],
  name: string,
  since = Date.now(),
) {
  const own = c.systemIn('', account)
  const before = await own.list('Reminder', { query: { meeting_id: name } })
  const offsets = series[0]?.reminder_offsets_minutes ?? []
  for (const { id, minutes_before } of before)
    if (!offsets.includes(minutes_before ?? -1)) await own.remove('Reminder', id)
  for (const minutes_before of offsets) {
    const known = before.find(reminder => reminder.minutes_before === minutes_before)
    const next = series.find(meeting => dueAt(meeting, minutes_before) > since)
    if (!next) {
      if (known) await own.remove('Reminder', known.id)
      continue
    }
    const remind_at = new Date(dueAt(next, minutes_before)).toISOString()
    const isPlanned = known?.remind_at === remind_at && known.source_id === next.id && known.status === 'ACTIVE'
    if (isPlanned) continue
    const reminder = {
      source_type: 'meeting',
      source_id: next.id,
      title: next.title,
      meeting_id: name,
      minutes_before,
      remind_at,
      status: 'ACTIVE',
    } as const
    const { id } = known ? await own.update('Reminder', known.id, reminder) : await own.create('Reminder', reminder)
    await planReminder(c, { account, reminder: id, remind_at })
  }
}

/** Tells somebody that a meeting begins soon, and moves on to the next one of its series. */
export async function remindOfMeeting(c: Changing, account: string, due: RecordOf<'Reminder'>) {
  const own = c.systemIn('', account)
  const person = await readAccount(c.queries, account)
  const { email } = person
  const [meeting] = await own.list('Meeting', { query: { id: due.source_id } })
  const invited = meeting && (await listInvited(own, meeting)).find(({ user_email }) => user_email === email)
  // They are no longer invited, or the meeting is off.
  if (!invited || invited.status === 'DECLINED') return own.remove('Reminder', due.id)
  if (!hasTakenPlace(meeting)) await tell(c, { account, timezone: timeZoneOf(person) }, meeting)
  const since = Math.max(Date.now(), Date.parse(due.remind_at!))
  await keepMeetingReminders(c, account, await listSeries(own, meeting), nameOf(meeting), since)
}

async function tell(c: Changing, person: { account: string; timezone: string | null }, meeting: Meeting) {
  const { inApp = true, email: byMail = true, sms: bySms = true } = meeting.reminder_channels ?? {}
  const telling: Telling = {
    to: [person.account],
    event: 'meetings',
    type: 'MEETING_REMINDER',
    title: inEachLanguage(language => {
      const t = textIn(language)
      // Where nobody knows how late it is for them, the time stands below with its zone.
      if (!person.timezone) return t('Your meeting {0} is starting at the scheduled time', meeting.title)
      const clock = { hour: '2-digit', minute: '2-digit', timeZone: person.timezone } as const
      return t('Your meeting {0} is starting at {1}', meeting.title, formatDate(meeting.start_at, language, clock))
    }),
    message: inEachLanguage(language => timeFor(meeting, person.timezone, language)),
    url: `/Meet?meeting=${meeting.id}`,
    workspace: meeting.source_workspace_id ?? undefined,
    group: meetingBegins(meeting.id),
    metadata: { meeting_id: meeting.id },
  }
  if (inApp) await c.start(notify, telling)
  const ways = [...(byMail ? (['email'] as const) : []), ...(bySms ? (['sms'] as const) : [])]
  if (ways.length) await c.start(notify, { ...telling, ways, isAlone: !inApp })
}
