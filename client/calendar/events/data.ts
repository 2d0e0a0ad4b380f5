import type { EventDraft } from '#client/calendar/events/eventDraft.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { createTask, submitTaskUpdate } from '#client/core/tasks/taskWrites.ts'
import { timeAt } from '#client/ui/calendar/entryPlaces.ts'
import type { CalendarEvent } from '#common/calendar/events/calendarEvents.ts'
import { placeInCalendar } from '#common/calendar/events/placeInCalendar.ts'
import type { RecordOf } from '#common/core/records.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { addMinutesIso } from '#common/meetings/addMinutesIso.ts'
import * as meetings from '#common/meetings/functions.ts'
import { usualMeeting } from '#common/meetings/usualMeeting.ts'

const calls = callable(
  { scheduleMeeting: meetings.scheduleMeeting, moveMeeting: meetings.moveMeeting },
  {
    moveMeeting: {
      plan: ({ meeting_id, start_at, duration_minutes }) => ({
        entity: 'Meeting',
        action: 'updated',
        id: meeting_id,
        patch: { start_at, end_at: addMinutesIso(start_at, duration_minutes), duration_minutes },
      }),
    },
  },
)
export const { scheduleMeeting } = calls

/** A meeting is never shorter. */
const SHORTEST = 15

/** What a draft says of a meeting. All else is as people mostly want it. */
export const meetingOf = (
  { title, description, day, from, length, invitees, targets }: EventDraft,
  timezone: string,
) => ({
  title: title.trim(),
  agenda: description.trim(),
  start_date: day,
  start_time: timeAt(from),
  timezone,
  duration_minutes: Math.max(SHORTEST, length),
  ...usualMeeting,
  invitees,
  calendar_provider_targets: targets,
})

/** What a draft says of a task. */
export function taskOf({ title, description, day, from, length, targets }: EventDraft, timeZone: string) {
  const start = instantIn(timeZone, day, timeAt(from)).toISOString()
  return {
    title: title.trim(),
    description: description.trim(),
    start_date: day,
    due_date: day,
    calendar_enabled: true,
    calendar_start_at: start,
    calendar_end_at: addMinutesIso(start, length),
    calendar_timezone: timeZone,
    ...(targets && { calendar_provider_targets: targets }),
  }
}

export const addCalendarTask = (draft: EventDraft, timeZone: string, id: string, fields: object = {}) =>
  createTask({
    id,
    ...taskOf(draft, timeZone),
    ...fields,
    ...(draft.list ? { list_id: draft.list.id } : { personal_list: true }),
    workspace_id: getActiveWorkspaceId(),
  })

/** Where a task stands in the calendar from now on. */
export const placeTask = (task: RecordOf<'Task'>, start_at: string, minutes: number, timeZone: string) =>
  submitTaskUpdate(
    task.id,
    { workspace_id: task.workspace_id, ...placeInCalendar(task, start_at, addMinutesIso(start_at, minutes), timeZone) },
    { ...task },
  )

/** Its days stay as they are. */
export const removeFromCalendar = (task: RecordOf<'Task'>) =>
  submitTaskUpdate(
    task.id,
    {
      workspace_id: task.workspace_id,
      calendar_enabled: false,
      calendar_start_at: null,
      calendar_end_at: null,
      calendar_timezone: null,
      calendar_provider_targets: [],
    },
    { ...task },
  )

/** Puts an event elsewhere, by whoever may do so. */
export async function moveEvent({ type, id, raw }: CalendarEvent, start_at: string, minutes: number, timeZone: string) {
  if (type === 'meeting') await calls.moveMeeting({ meeting_id: id, start_at, duration_minutes: minutes })
  if (type === 'task') await placeTask(raw, start_at, minutes, timeZone)
}
