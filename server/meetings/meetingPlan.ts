import { randomInt } from 'node:crypto'
import { hasPermission } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone, clockIn } from '#common/core/text/timeZones.ts'
import type { MeetingPlan } from '#common/meetings/functions.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { newToken } from '#server/core/accounts/links.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

type Meeting = RecordOf<'Meeting'>

/** "abc-defg-hij": short enough to be read out. */
const newCode = () =>
  [3, 4, 3].map(length => Array.from({ length }, () => String.fromCharCode(97 + randomInt(26))).join('')).join('-')

export const usual = { waiting_room: false, guests_can_invite: true, mute_on_entry: false, chat_enabled: true }

/** What every new meeting has, also one without a time. All of a series share it. */
export async function begin(c: Changing) {
  if (!hasPermission(c.caller.permissions, 'meet.manage')) throw forbidden()
  const [organizer] = await findPeople(c.queries, [c.caller.email])
  return {
    organizer_email: c.caller.email,
    organizer_name: organizer?.full_name || c.caller.email,
    meeting_code: newCode(),
    public_guest_token: newToken().toLowerCase(),
    source_workspace_id: c.caller.workspace,
  }
}

export function remindersIn({ reminder_offsets_minutes, reminder_channels }: Omit<MeetingPlan, 'invitees'>) {
  const offsets = [...new Set(reminder_offsets_minutes)]
  return { reminder_offsets_minutes: offsets, reminder_minutes: offsets[0] ?? null, reminder_channels }
}

/** What its organizer has chosen until now, for whoever changes only some of it. */
export function planOf(meeting: Meeting): Omit<MeetingPlan, 'invitees'> {
  const { title, agenda = '', external_url = '', settings = {}, reminder_offsets_minutes = [] } = meeting
  const { calendar_provider_targets } = meeting
  const timezone = meeting.timezone || browserTimeZone()
  const clock = clockIn(timezone, new Date(meeting.start_at ?? Date.now()))
  const { inApp = true, email = true, sms = true } = meeting.reminder_channels ?? {}
  return {
    title,
    agenda,
    external_url,
    settings,
    timezone,
    start_date: meeting.start_date || clock.day,
    start_time: meeting.start_time || clock.time,
    duration_minutes: meeting.duration_minutes ?? 30,
    reminder_offsets_minutes,
    reminder_channels: { inApp, email, sms },
    ...(calendar_provider_targets && { calendar_provider_targets }),
  }
}

/** What the organizer has chosen for one meeting, beside its day. `before`: what other switches it has. */
export function chosenIn(plan: Omit<MeetingPlan, 'invitees'>, before: Meeting['settings'] = usual) {
  const { title, agenda, start_time, timezone, duration_minutes, external_url, settings, calendar_provider_targets } =
    plan
  const auto_notes = settings.auto_notes === true
  return {
    title,
    agenda,
    start_time,
    timezone,
    duration_minutes,
    external_url,
    ...(calendar_provider_targets && { calendar_provider_targets }),
    settings: { ...before, ...settings, auto_notes, auto_notes_opt_in: auto_notes },
  }
}

/** What the same request has made before, if its answer was lost. */
export async function findMade(c: Changing, ids: string[]) {
  await waitForTurn(c.queries, `meeting ${ids[0]}`)
  const [made] = await c.systemIn('').list('Meeting', { query: { id: ids, created_by: c.caller.email }, limit: 1 })
  return made
}
