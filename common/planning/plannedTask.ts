/*
 * Cuts an evaluated task down to what a row of a planning report carries. The two lists of names
 * serve twice: the type is derived from them and the copying loops over them, so a name added to a
 * list reaches both.
 */
import type { Day } from '#common/core/days.ts'
import type { EvaluatedRow } from '#common/planning/describePlanningRow.ts'
import type { PlanningRow } from '#common/planning/planningData.ts'

const shown = [
  'id',
  'title',
  'task_number',
  'task_code',
  'task_type',
  'status',
  'priority',
  'list_id',
  'space_id',
  'parent_task_id',
  'assignees',
  'completed',
  'completed_day',
  'estimate',
  'points',
  'progress',
] as const satisfies (keyof PlanningRow)[]

/**
 * These are read from the evaluated object itself, those above from the `row` inside it.
 */
const found = [
  'expected',
  'seconds',
  'spentSeconds',
  'allSpentSeconds',
  'descendantSeconds',
  'flags',
  'delay',
  'slip',
  'errorMinutes',
] as const satisfies (keyof EvaluatedRow)[]

/** What people see of a task in a planning report, and what follows from it. */
export type PlannedTask = Pick<PlanningRow, (typeof shown)[number]> &
  Pick<EvaluatedRow, (typeof found)[number]> & { start: Day; due: Day }

export function toPlannedTask(evaluated: EvaluatedRow) {
  const { row } = evaluated
  const fields = Object.fromEntries(shown.map(field => [field, row[field]]))
  const figures = Object.fromEntries(found.map(field => [field, evaluated[field]]))
  // The cast is needed because `Object.fromEntries` forgets which keys it was given.
  return { ...fields, ...figures, start: row.start_date, due: row.due_date } as PlannedTask
}
