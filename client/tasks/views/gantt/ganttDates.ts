import type { Day } from '#common/core/days.ts'

export interface GanttDates {
  /** Its first and its last day. A task with one date takes one day. */
  start: Day | null
  end: Day | null
  hasStart: boolean
  hasEnd: boolean
  /** One of them is no day, or it is due before it starts. */
  invalid: boolean
}

/** The day that is stored. A time of the day behind it says nothing. */
function parseGanttDay(value: string | null | undefined): Day | null {
  const day = value?.trim().slice(0, 10) ?? ''
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(day) ? day : NaN)
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day) ? day : null
}

/** When somebody works on a task. */
export function ganttTaskDates(task: { start_date?: string | null; due_date?: string | null }): GanttDates {
  const [start, due] = [parseGanttDay(task.start_date), parseGanttDay(task.due_date)]
  const invalid = (!!task.start_date && !start) || (!!task.due_date && !due) || (!!start && !!due && due < start)
  const days = invalid ? { start: null, end: null } : { start: start ?? due, end: due ?? start }
  return { ...days, hasStart: !!start, hasEnd: !!due, invalid }
}
