import { normalizeEmail, normalizeEmails } from '#common/access/principals.ts'
import { addDays as moveDay, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { type ScrumConfig, type ScrumEvent, SPRINT_CADENCES, type SprintCadence } from '#common/sprints/records.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import { isCalledOff } from '#common/tasks/taskStatusState.ts'

// The rules of sprints, by which the screens and the server go alike. They refuse with an error that people may read.

const dateKey = (value: unknown): Day => (typeof value === 'string' ? value.slice(0, 10) : '')

export function validDate(value: unknown) {
  const day = dateKey(value)
  const noon = new Date(`${day}T12:00:00Z`)
  return /^\d{4}-\d\d-\d\d$/.test(day) && !Number.isNaN(noon.getTime()) && noon.toISOString().startsWith(day)
}

export function addDays(value: unknown, days: number): Day {
  if (!validDate(value)) throw new Error('Choose a valid calendar date.')
  return moveDay(dateKey(value), days)
}

/** The same day of the next month, or its last one. */
export function monthBoundary(value: unknown): Day {
  const [year = 0, month = 0, day = 0] = dateKey(value).split('-').map(Number)
  const last = new Date(Date.UTC(year, month + 1, 0)).getUTCDate()
  return new Date(Date.UTC(year, month, Math.min(day, last))).toISOString().slice(0, 10)
}

/** The last day of a sprint. */
export function sprintEnd(start: unknown, cadence: SprintCadence = '14', customDays: number | string = 14): Day {
  if (!validDate(start)) throw new Error('Choose a valid sprint start date.')
  const boundary = monthBoundary(start)
  if (cadence === 'month') return addDays(boundary, -1)
  const days = Number(cadence === 'custom' ? customDays : cadence)
  if (!Number.isInteger(days) || days < 1 || days > 31)
    throw new Error('Sprint duration must be a positive number of calendar days, within one month.')
  const end = addDays(start, days - 1)
  if (end >= boundary) throw new Error('A Scrum sprint cannot last longer than one calendar month.')
  return end
}

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** The settings of a space, with what is missing or not understood filled in. */
export function normalizeConfig(raw?: { [Field in keyof ScrumConfig]?: unknown } | null): ScrumConfig {
  const { enabled, cadence, custom_days, first_start_date, timezone, sync_space_id, team_emails, ...rest } = raw ?? {}
  const zone = textOf(timezone) || 'UTC'
  if (!isTimeZone(zone)) throw new Error('Choose a valid timezone.')
  return {
    enabled: enabled === true,
    cadence: SPRINT_CADENCES.find(known => known === String(cadence)) ?? '14',
    custom_days: Number(custom_days ?? 14),
    first_start_date: validDate(first_start_date) ? dateKey(first_start_date) : '',
    timezone: zone,
    sync_space_id: textOf(sync_space_id),
    product_goal: textOf(rest.product_goal).slice(0, 10_000),
    definition_of_done: textOf(rest.definition_of_done).slice(0, 10_000),
    product_owner_email: normalizeEmail(rest.product_owner_email),
    scrum_master_email: normalizeEmail(rest.scrum_master_email),
    team_emails: normalizeEmails(Array.isArray(team_emails) ? team_emails : []),
  }
}

/** Whether somebody leads the sprints of a space, whatever else they may manage. */
export const leadsScrum = ({ scrum }: Pick<RecordOf<'Space'>, 'scrum'>, email: string | null | undefined) =>
  !!email &&
  [scrum?.product_owner_email, scrum?.scrum_master_email].some(each => normalizeEmail(each) === normalizeEmail(email))

export const todayInZone = (zone?: string | null, instant = new Date()): Day => clockIn(zone || 'UTC', instant).day

/** The last moment of a day where the sprint is. */
export function calendarDayEnd(value: unknown, zone?: string | null) {
  if (!validDate(value)) throw new Error('Choose a valid calendar date.')
  return instantIn(zone || 'UTC', dateKey(value), '23:59:59.999')
}

type Dates = Pick<RecordOf<'Sprint'>, 'start_date' | 'end_date'>

export const overlaps = (one: Dates & { status?: string | null }, other: Dates & { status?: string | null }) =>
  one.status !== 'cancelled' &&
  other.status !== 'cancelled' &&
  dateKey(one.start_date) <= dateKey(other.end_date) &&
  dateKey(other.start_date) <= dateKey(one.end_date)

/** It can still take tasks, and change. */
export const isOpenSprint = ({ status }: { status?: string | null }) => status === 'planned' || status === 'active'

/** Whether a list has sprints of its own that were not brought over to those of its space. */
export const hasLegacySprints = ({ sprint_cycles = [] }: Pick<RecordOf<'List'>, 'sprint_cycles'>) =>
  sprint_cycles.some(({ reconciled_at }) => !reconciled_at)

const doneWords = ['done', 'complete', 'completed', 'closed', 'resolved', 'finished']

/** Whether a task counts as done in a sprint, going by the key of its status alone: of closed ones, what was cancelled or put away does not. */
export function taskDone(
  task: { status?: string | null },
  statuses: readonly { value?: string | null; name?: string | null; group?: string | null }[] = [],
) {
  const status = String(task.status ?? '').toLowerCase()
  const known = statuses.find(({ value, name }) => String(value ?? name ?? '').toLowerCase() === status)
  if (!known) return doneWords.includes(status)
  return known.group === 'done' || (known.group === 'closed' && !isCalledOff({ value: status, group: 'closed' }))
}

/** The same of a task as it is stored, with what its status means in its list. */
export const isDoneInSprint = ({
  status,
  is_completed,
  is_closed,
  is_called_off,
}: Pick<RecordOf<'Task'>, 'status' | 'is_completed' | 'is_closed' | 'is_called_off'>) =>
  !!is_completed && !(is_called_off ?? !taskDone({ status }, [{ value: status, group: is_closed ? 'closed' : 'done' }]))

type SprintFields = Pick<
  TaskFields,
  'sprint_id' | 'start_date' | 'due_date' | 'sprint_date_defaults' | 'sprint_date_warning'
>

export const startsAfterDue = ({ start_date, due_date }: SprintFields) =>
  !!start_date && !!due_date && dateKey(start_date) > dateKey(due_date)

/**
 * Extends a change of a task by what its sprint does to its dates: those that only came from a sprint go along with it, and
 * those that somebody has chosen stay.
 */
export function taskSprintDates<P extends SprintFields>(
  task: SprintFields & { id?: string },
  patch: P,
  sprint: (Dates & { id: string }) | null,
): P & SprintFields {
  const result: P & SprintFields = { ...patch }
  const moves = (task.sprint_id ?? '') !== (sprint?.id ?? '')
  const defaults = { ...task.sprint_date_defaults }
  for (const field of ['start_date', 'due_date'] as const) {
    const isChosen = field in patch && (!!task.id || !!patch[field])
    const isDefault = !!defaults[field] && defaults[field] === dateKey(task[field])
    if (isChosen) delete defaults[field]
    else if (moves && (!task[field] || isDefault)) {
      const day = sprint && dateKey(field === 'start_date' ? sprint.start_date : sprint.end_date)
      result[field] = day
      if (day) defaults[field] = day
      else delete defaults[field]
    }
  }
  const isReversed = () => startsAfterDue({ ...task, ...result })
  // A day that only comes from the sprint gives way to one that somebody has chosen.
  if (isReversed())
    for (const field of ['start_date', 'due_date'] as const)
      if (defaults[field]) {
        result[field] = null
        delete defaults[field]
      }
  result.sprint_date_defaults = defaults
  const { start_date, due_date } = { ...task, ...result }
  const dates = [start_date, due_date].filter(Boolean)
  if (!dates.every(validDate)) throw new Error('Choose valid task dates.')
  if (isReversed()) throw new Error('Task start date must be on or before its due date.')
  result.sprint_date_warning = sprint && sprintDateWarning({ start_date, due_date }, sprint)
  return result
}

function sprintDateWarning({ start_date, due_date }: SprintFields, sprint: Dates) {
  const isOutside = (day: unknown) =>
    dateKey(day) < dateKey(sprint.start_date) || dateKey(day) > dateKey(sprint.end_date)
  return [start_date, due_date].filter(Boolean).some(isOutside) ? ('outside_sprint' as const) : null
}

/** What changes in a task when its sprint gets other dates. */
export function followSprint({ sprint_date_defaults, start_date, due_date }: SprintFields, sprint: Dates) {
  const comesFromSprint = (field: 'start_date' | 'due_date', day: unknown) =>
    !!day && sprint_date_defaults?.[field] === dateKey(day)
  const moved = {
    ...(comesFromSprint('start_date', start_date) && { start_date: sprint.start_date }),
    ...(comesFromSprint('due_date', due_date) && { due_date: sprint.end_date }),
  }
  const [field] = Object.keys(moved)
  // The one that only comes from the sprint gives way here too.
  const givesWay = !!field && startsAfterDue({ start_date, due_date, ...moved })
  const dates = givesWay ? { [field]: null } : moved
  const sprint_date_warning = sprintDateWarning({ start_date, due_date, ...dates }, sprint)
  return { ...dates, sprint_date_defaults: givesWay ? {} : moved, sprint_date_warning }
}

/** The events that no other one has replaced. */
export function currentScrumEvents(events: readonly ScrumEvent[] = []) {
  const replaced = new Set(events.map(({ supersedes_id }) => supersedes_id))
  return events.filter(({ id }) => !replaced.has(id))
}

/** The sprints that a task of a space can be put in, and the one it is in. */
export const eligibleSprintsForTask = <S extends Pick<RecordOf<'Sprint'>, 'id' | 'space_id' | 'status'>>(
  sprints: readonly S[],
  spaceId: string | null | undefined,
  currentId = '',
) => sprints.filter(sprint => sprint.id === currentId || (sprint.space_id === (spaceId ?? '') && isOpenSprint(sprint)))

/** A task that does not exist yet, put into a sprint or taken out of it. */
export function applySprintToDraft<D extends SprintFields>(
  draft: D,
  sprint: (Dates & { id: string }) | null,
): D & SprintFields {
  const sprint_id = sprint?.id ?? null
  const changed = { ...draft, ...taskSprintDates({ ...draft, id: 'draft' }, { sprint_id }, sprint) }
  return { ...changed, sprint_id, start_date: changed.start_date ?? '', due_date: changed.due_date ?? '' }
}

/** The dates of a sprint as people plan it: what is wrong with them, or nothing. */
export function checkSprintDates(
  { id, start_date, end_date }: Dates & { id?: string },
  others: readonly Pick<RecordOf<'Sprint'>, 'id' | 'start_date' | 'end_date' | 'status'>[],
) {
  if (!validDate(start_date) || !validDate(end_date)) return 'Choose a valid calendar date.'
  if (end_date < start_date) return 'The sprint has to end on or after its first day.'
  if (end_date >= monthBoundary(start_date)) return 'A Scrum sprint cannot last longer than one calendar month.'
  if (others.some(other => other.id !== id && isOpenSprint(other) && overlaps({ start_date, end_date }, other)))
    return 'Another sprint of this space has some of these days already.'
  return null
}
