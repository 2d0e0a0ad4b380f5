import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Condition } from '#common/core/search.ts'
import { prioritiesOfLevel, type TaskPriority } from '#common/tasks/priorities.ts'

type Field = keyof RecordOf<'Task'>
export type TaskCondition = Condition<Field>

/** Whether a field of a task holds one of these texts. */
export const has = (field: Field | Field[], ...texts: string[]): TaskCondition => ({ field, texts })
export const not = (condition: TaskCondition): TaskCondition => ({ ...condition, isNot: true })

export const isCompleted = has('is_completed', 'true')
export const isOpen = not(isCompleted)
/** What was put away and never finished is no work any more. */
export const isInUse = not(has('is_archived', 'true'))
export const isUrgent = (priorities: readonly TaskPriority[]) =>
  has('priority', ...prioritiesOfLevel(priorities, 'urgent', 'high'))
export const isDueWithin = (from: Day, to: Day): TaskCondition => ({ ...has('due_date', from, to), isRange: true })
export const wasDueBefore = (day: Day) => isDueWithin('', addDays(day, -1))
/** Counts what is left to do by these conditions, and all of it, only where it lies in no archived place: see `withoutLeft`. */
export const countInUse = <Name extends string>(inUse: TaskCondition[], counts: Record<Name, TaskCondition[]>) =>
  Object.fromEntries(
    Object.entries<TaskCondition[]>({ ...counts, inUse: [] }).map(([name, conditions]) => [
      name,
      [...conditions, ...inUse],
    ]),
  ) as Record<Name | 'inUse', TaskCondition[]>

/** Own work: what these people have made, or are assigned to. */
export const isOwnWork = (...people: string[]) => has(['created_by', 'assignee_emails'], ...people)
/** What people keep for themselves is in no figure but their own. */
export const isShared = not(has('personal_list', 'true'))
export const isSharedOrOf = (person: string) => has('personal_list_owner_email', '', person)
