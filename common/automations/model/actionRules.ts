/*
 * Checks the choices made for a step or for an event's filters, and works out which single field a
 * simple step sets. The checks are generators that yield one message for each problem, so several
 * can be reported at once, in a fixed order. Longer checks, for date offsets and for people, are
 * generators of their own to which the main one hands over. Steps that set one field carry their
 * error within the described change instead, apart from those messages.
 */
import { RETARGETABLE_ACTIONS, TASK_TARGETS } from '#common/automations/catalogue/actions.ts'
import { OFFSET_SOURCES } from '#common/automations/catalogue/events.ts'
import type { Problem } from '#common/automations/model/copy.ts'
import { CREATION_SOURCES } from '#common/automations/model/event.ts'
import { isRealDay } from '#common/core/days.ts'

type Params = Readonly<Record<string, unknown>>

export const TEMPLATE_MODES = ['fill', 'replace'] as const
export const LINK_MODES = ['RELATED', 'WAITING_ON', 'BLOCKING'] as const
export const ASSIGN_OPERATIONS = ['replace', 'add', 'remove'] as const
export const PEOPLE_SOURCES = ['selected', 'creator', 'followers', 'actor', 'initiator', 'custom_field'] as const
export const DATE_TARGETS = ['due_date', 'start_date', 'custom_field'] as const

/**
 * The message in `offsetErrors` spells this limit out, so the two must change together.
 */
const MOST_DAYS = 3660
const MOST_PEOPLE = 100

/**
 * The cast only satisfies the compiler: a value that is no string is simply not found.
 */
const isOneOf = (choices: readonly string[], value: unknown) => choices.includes(value as string)
/**
 * Anything but a string counts as blank, numbers included.
 */
export const isBlank = (value: unknown) => typeof value !== 'string' || !value.trim()

/**
 * Text such as "30" passes as well as the number 30. Blank text is ruled out first because
 * `Number('')` is 0 and would pass as a whole number.
 */
const isWholeNumber = (value: unknown): value is number | string =>
  (typeof value === 'number' || !isBlank(value)) && Number.isSafeInteger(Number(value))

export interface TaskChange {
  field: string
  /** As the catalogue calls it. */
  label: string
  value: unknown
  /**
   * Present only when the value cannot be used; `value` is filled in either way.
   */
  error?: Problem
}

/** What a step that sets one field of its task makes of it. Null for all others. */
export function automationTaskChange(type: string, params: Params = {}): TaskChange | null {
  const { title, minutes, taskType, date } = params
  // Spreading `{}` leaves the key `error` out altogether, instead of setting it to undefined.
  const wrong = (isWrong: boolean, error: Problem) => (isWrong ? { error } : {})
  switch (type) {
    case 'set_task_name': {
      // A missing title and one of spaces both become '', and that is what the error is raised on.
      const value = isBlank(title) ? '' : (title as string).trim()
      return { field: 'title', label: 'Task name', value, ...wrong(!value, 'Enter the task title.') }
    }
    // Zero is allowed. With no minutes given, `value` is NaN and the error goes with it.
    case 'set_time_estimate':
      return {
        field: 'time_estimate_minutes',
        label: 'Time estimate (minutes)',
        value: Number(minutes),
        ...wrong(!isWholeNumber(minutes) || Number(minutes) < 0, 'Enter a nonnegative estimate in minutes.'),
      }
    case 'set_task_type':
      // Workspaces have types of their own.
      return {
        field: 'task_type',
        label: 'Task type',
        value: taskType,
        ...wrong(isBlank(taskType), 'Choose a task type.'),
      }
    // Takes no parameters, so it has no error to report.
    case 'clear_followers':
      return { field: 'followers', label: 'Followers', value: [] }
    case 'set_due_date':
    case 'set_start_date': {
      const isDue = type === 'set_due_date'
      return {
        field: isDue ? 'due_date' : 'start_date',
        label: isDue ? 'Due date' : 'Start date',
        value: date,
        ...wrong(!(typeof date === 'string' && isRealDay(date)), 'Choose a valid calendar date.'),
      }
    }
    default:
      return null
  }
}

/**
 * Looks at the form only: exactly one @, something on both sides, and no spaces.
 */
const isAddress = (value: unknown) => typeof value === 'string' && /^[^\s@]+@[^\s@]+$/.test(value)

/**
 * Serves the step `set_date_relative` and the event `task.date_offset` alike. Both need a source
 * date and a number of days.
 */
function* offsetErrors(type: string, params: Params): Generator<Problem> {
  const isAction = type === 'set_date_relative'
  const { source, fieldKey, days, target, targetFieldKey } = params
  // Only the step can count from today; the event needs a date from the other sources.
  if (!isOneOf(isAction ? ['today', ...OFFSET_SOURCES] : OFFSET_SOURCES, source)) yield 'Choose the source date.'
  if (source === 'custom_field' && isBlank(fieldKey)) yield 'Choose a custom date field.'
  // Days before the source are negative, so the limit applies to the size: -3660 passes and 3661
  // does not.
  if (!isWholeNumber(days) || Math.abs(Number(days)) > MOST_DAYS)
    yield 'Enter a whole number of days between -3660 and 3660.'
  // An event changes no date, so the checks of the target are for the step alone.
  if (!isAction) return
  if (!isOneOf(DATE_TARGETS, target)) yield 'Choose the date to update.'
  if (target === 'custom_field' && isBlank(targetFieldKey)) yield 'Choose the custom date to update.'
}

function* peopleErrors(type: string, params: Params): Generator<Problem> {
  const { operation, emails, fieldKey } = params
  // Those who take turns are always named.
  const source = type === 'assign_people' ? params.source : (params.source ?? 'selected')
  if (type === 'assign_people' && !isOneOf(ASSIGN_OPERATIONS, operation)) yield 'Choose how to update assignees.'
  if (!isOneOf(PEOPLE_SOURCES, source)) yield 'Choose the people source.'
  // One malformed address spoils the whole list, as does an empty list or one of 101 people.
  const areNamed = Array.isArray(emails) && emails.length > 0 && emails.length <= MOST_PEOPLE && emails.every(isAddress)
  if (source === 'selected' && !areNamed) yield 'Choose at least one workspace member.'
  if (source === 'custom_field' && isBlank(fieldKey)) yield 'Choose a people field.'
}

/**
 * The `if`s are independent and not a chain, because one type can fail several of them. A type
 * that none of them names yields nothing unless it carries a `taskTarget`.
 */
function* errorsOf(type: string, params: Params): Generator<Problem> {
  const { prompt, templateId, mode, confirmTrash, minutes, taskTarget, creationSources } = params
  if (type === 'ai_gate' && isBlank(prompt)) yield 'Describe the AI condition.'
  if (type === 'apply_template_to_task') {
    if (isBlank(templateId)) yield 'Choose a task template.'
    if (!isOneOf(TEMPLATE_MODES, mode)) yield 'Choose how to apply the template.'
  }
  // Only the boolean true confirms; the text "true" does not.
  if (type === 'delete_task' && confirmTrash !== true) yield 'Confirm that matching tasks will move to Trash.'
  // `Number.isInteger` takes no text, so "30" fails here although a time estimate accepts it.
  if (type === 'log_task_time' && !(Number.isInteger(minutes) && Number(minutes) >= 1 && Number(minutes) <= 1440))
    yield 'Enter 1–1440 minutes.'
  if (type === 'update_custom_field' && params.valueSource === 'field' && isBlank(params.valueFieldKey))
    yield 'Choose the field to copy.'
  // No target at all is fine. Once one is set, both the type of step and the target must be
  // supported.
  if (taskTarget) {
    if (!RETARGETABLE_ACTIONS.has(type) || !isOneOf(TASK_TARGETS, taskTarget)) yield 'Choose a supported task target.'
    if (taskTarget === 'specific' && isBlank(params.targetTaskId)) yield 'Choose the target task.'
  }
  // Without sources there is nothing to check, and an empty list passes too, since `every` holds
  // for it.
  if (type === 'task.created' && creationSources) {
    const areKnown = Array.isArray(creationSources) && creationSources.every(each => isOneOf(CREATION_SOURCES, each))
    if (!areKnown) yield 'Choose a supported task creation source.'
  }
  if (type === 'set_date_relative' || type === 'task.date_offset') yield* offsetErrors(type, params)
  if (type === 'link_task') {
    if (isBlank(params.taskId)) yield 'Choose the task to link.'
    if (!isOneOf(LINK_MODES, mode)) yield 'Choose a relationship type.'
  }
  if (type === 'assign_people' || type === 'assign_round_robin') yield* peopleErrors(type, params)
}

/** What is wrong with the choices of a step, or with the filters of an event. */
export const automationOptionErrors = (type: string, params: Params = {}) => [...errorsOf(type, params)]
