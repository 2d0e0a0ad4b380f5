import { hasLeftCalendar } from '#common/calendar/events/hasLeftCalendar.ts'
import type { CalendarProvider } from '#common/calendar/events/records.ts'
import { taskCalendarEnd, taskCalendarStart } from '#common/calendar/events/taskCalendarTimes.ts'
import type { RecordOf } from '#common/core/records.ts'
import { addMinutesIso } from '#common/meetings/addMinutesIso.ts'
import { meetingLinkFromRecord } from '#common/meetings/meetingLinkFromRecord.ts'

interface Shown {
  /** Of the record that it stands for. */
  id: string
  /** Tells it from all others: "meeting-…", "task-…", "external-…" or "focus-…". */
  sourceId: string
  /** Where a meeting was planned, and in which a task lies. */
  workspaceId: string
  title: string
  /** Instants. What takes whole days begins and ends at midnight in UTC. */
  start_at: string
  end_at: string
  all_day: boolean
  agenda: string
  location: string
  meeting_url: string
}

/** All that stands in a calendar, from wherever it comes. */
export type CalendarEvent = Shown &
  (
    | { type: 'meeting'; provider: 'meeting'; raw: RecordOf<'Meeting'> }
    | { type: 'task'; provider: 'task'; raw: RecordOf<'Task'> }
    | { type: 'external'; provider: CalendarProvider | (string & {}); raw: RecordOf<'CalendarExternalEvent'> }
    | { type: 'focus'; provider: 'focus'; raw: null }
  )

/** A stretch of time in which somebody wants to be left alone. */
export interface FocusBlock {
  id: string
  start_at: string
  end_at: string
}

interface Sources {
  /** Those that the person has not declined. */
  meetings: readonly RecordOf<'Meeting'>[]
  tasks: readonly RecordOf<'Task'>[]
  outside: readonly RecordOf<'CalendarExternalEvent'>[]
  focus: readonly FocusBlock[]
}

interface Reader {
  timeZone: string
  /** What focus, and things without a title, are called. */
  names: { focus: string; meeting: string; task: string; outside: string }
}

const isInstant = (text: string | null | undefined): text is string => !!text && !Number.isNaN(Date.parse(text))

/** Puts all that stands in a calendar into one list by its time, and each thing once, wherever else a copy of it lies. */
export function buildCalendarEvents({ meetings, tasks, outside, focus }: Sources, { timeZone, names }: Reader) {
  const events: CalendarEvent[] = []
  for (const raw of meetings) {
    const { id, start_at, end_at, duration_minutes, source_workspace_id, title, agenda = '', external_url } = raw
    if (!isInstant(start_at)) continue
    events.push({
      id,
      sourceId: `meeting-${id}`,
      type: 'meeting',
      provider: 'meeting',
      workspaceId: source_workspace_id ?? '',
      title: title || names.meeting,
      start_at,
      end_at: end_at || addMinutesIso(start_at, duration_minutes || 30),
      all_day: false,
      agenda,
      location: external_url ?? '',
      meeting_url: meetingLinkFromRecord(raw),
      raw,
    })
  }
  for (const raw of tasks) {
    const start_at = taskCalendarStart(raw, timeZone)
    if (!isInstant(start_at)) continue
    events.push({
      id: raw.id,
      sourceId: `task-${raw.id}`,
      type: 'task',
      provider: 'task',
      workspaceId: raw.workspace_id ?? '',
      title: raw.title || names.task,
      start_at,
      end_at: taskCalendarEnd(raw, timeZone)!,
      all_day: false,
      agenda: raw.description ?? '',
      location: '',
      meeting_url: '',
      raw,
    })
  }
  for (const raw of outside) {
    const { id, provider, title, start_at, end_at, all_day = false, agenda, location, meeting_url } = raw
    if (hasLeftCalendar(raw) || !isInstant(start_at)) continue
    events.push({
      id,
      sourceId: `external-${id}`,
      type: 'external',
      provider,
      workspaceId: '',
      title: title || names.outside,
      start_at,
      end_at: end_at || addMinutesIso(start_at, 30),
      all_day,
      agenda: agenda ?? '',
      location: location ?? '',
      meeting_url: meeting_url ?? '',
      raw,
    })
  }
  for (const { id, start_at, end_at } of focus)
    events.push({
      id,
      sourceId: `focus-${id}`,
      type: 'focus',
      provider: 'focus',
      workspaceId: '',
      title: names.focus,
      start_at,
      end_at,
      all_day: false,
      agenda: '',
      location: '',
      meeting_url: '',
      raw: null,
    })
  return eachOnce(events).sort((one, other) =>
    one.start_at < other.start_at ? -1 : Number(one.start_at > other.start_at),
  )
}

const keyOf = (...parts: (string | null | undefined)[]) =>
  parts.map(part => (part ?? '').trim().toLowerCase()).join('\u001F')

/** All are written alike, some without their seconds. */
const minuteOf = (instant: string) => instant.slice(0, 16)

/** What makes two events the same to whoever reads them. */
const contentOf = ({ title, start_at, end_at, all_day }: CalendarEvent) =>
  keyOf(title, minuteOf(start_at), minuteOf(end_at), all_day ? 'all-day' : 'timed')

/** By which the same thing is known if it was stored twice. */
function originOf(event: CalendarEvent) {
  if (event.type === 'task' || event.type === 'focus') return event.sourceId
  if (event.type === 'meeting') return keyOf('meeting', event.raw.organizer_email, contentOf(event))
  const { provider, provider_account_id, provider_account_email, provider_uid } = event.raw
  const account = provider_account_id || provider_account_email
  return provider_uid
    ? keyOf(provider, account, provider_uid, minuteOf(event.start_at))
    : keyOf(provider, account, contentOf(event), event.location)
}

/** Leaves out what is there already: above all the copies that outside calendars hold of meetings and tasks. */
function eachOnce(events: readonly CalendarEvent[]) {
  const own = events.filter(({ type }) => type === 'meeting' || type === 'task')
  const marks = new Set(own.flatMap(({ id, type }) => [id, `${type}:${id}`]))
  const contents = new Set(own.map(contentOf))
  const seen = new Set<string>()
  return events.filter(event => {
    if (event.type === 'external') {
      const { ririda_event_id: id, ririda_event_type: type } = event.raw
      if (id && marks.has(type ? `${type}:${id}` : id)) return false
      if (contents.has(contentOf(event))) return false
    }
    const origin = originOf(event)
    if (seen.has(origin)) return false
    seen.add(origin)
    return true
  })
}
