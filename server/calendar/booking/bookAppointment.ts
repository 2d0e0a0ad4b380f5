import { randomUUID } from 'node:crypto'
import type { bookPublicAppointment as book } from '#common/calendar/booking/functions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { meetingTimes } from '#common/meetings/isMeetingOver.ts'
import { meetingLinkFromRecord } from '#common/meetings/meetingLinkFromRecord.ts'
import { usualMeeting } from '#common/meetings/usualMeeting.ts'
import { findOpenPage, findSlots } from '#server/calendar/booking/bookingPages.ts'
import { textIn } from '#server/calendar/booking/copy.ts'
import { timeTaken } from '#server/calendar/booking/errors.ts'
import { tellGuest } from '#server/calendar/booking/tellGuest.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import { countPeople, countPeopleOfDay } from '#server/core/accounts/attempts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { scheduleMeeting } from '#server/meetings/shared/scheduleMeeting.ts'
import { timeFor } from '#server/meetings/shared/timeFor.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

/** So many are booked in a quarter of an hour with the same person, and for the same guest. */
const MOST_OF_HOST = 100
const MOST_OF_GUEST = 5

/** A visitor books a free time: it becomes a meeting of whoever has made the page. */
export async function bookPublicAppointment(
  { slug, startAt, endAt, guestName, guestEmail, notes, language }: InputOf<typeof book>,
  c: Changing,
): Promise<AnswerOf<typeof book>> {
  const open = await findOpenPage(c, slug)
  const { page, host, workspace_name } = open
  await waitForTurn(c.queries, `appointments of ${host.account}`) // also on their other pages
  const [start, end] = [Date.parse(startAt), Date.parse(endAt)]
  const slots = await findSlots(c, open)
  const slot = slots.find(({ start_at, end_at }) => Date.parse(start_at) === start && Date.parse(end_at) === end)
  if (!slot) throw timeTaken()

  // Each sends a mail with the title of the page, perhaps to somebody who knows nothing of it.
  await countPeople(c.queries, 'appointments', [`host ${host.account}`], MOST_OF_HOST, 1)
  await countPeople(c.queries, 'appointments', [`guest ${guestEmail}`], MOST_OF_GUEST, 1)
  await countPeopleOfDay(c.queries, `host ${host.account}`, 1)
  const clock = clockIn(page.timezone, new Date(start))
  const { meetings } = await scheduleMeeting(
    {
      request_id: randomUUID(),
      title: `${guestName} · ${page.title}`,
      agenda: [`${guestName} (${guestEmail})`, notes].filter(Boolean).join('\n\n'),
      start_date: clock.day,
      start_time: clock.time,
      timezone: page.timezone,
      duration_minutes: page.duration_minutes,
      ...usualMeeting,
      invitees: [],
    },
    c.as(host),
  )
  const meeting = meetings[0]!
  const { id } = await c.systemIn('', host.account).create('Appointment', {
    page_id: page.id,
    meeting_id: meeting.id,
    title: page.title,
    workspace_name,
    guest_name: guestName,
    guest_email: guestEmail,
    language,
    told: 'NOTHING',
    start_at: slot.start_at,
    end_at: slot.end_at,
    timezone: page.timezone,
  })
  await c.start(tellGuest, { account: host.account, appointment: id })
  const zone = timeZoneOf(await readAccount(c.queries, host.account))
  await c.start(notify, {
    to: [host.account],
    event: 'meetings',
    type: 'MEETING_BOOKED',
    title: inEachLanguage(language => textIn(language)('{0} has booked “{1}”', guestName, page.title)),
    message: inEachLanguage(language => timeFor(meeting, zone, language)),
    url: `/Meet?meeting=${meeting.id}`,
    workspace: host.workspace,
    metadata: { meeting_id: meeting.id, ...meetingTimes(meeting) },
  })
  const guest_url = meetingLinkFromRecord(meeting)
  return { appointment: { id, start_at: slot.start_at, timezone: page.timezone, guest_url } }
}
