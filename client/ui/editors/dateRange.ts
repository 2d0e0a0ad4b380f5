import type { Day } from '#common/core/days.ts'

export interface DateRange {
  start_date: Day | null
  due_date: Day | null
}
export type RangeField = keyof DateRange

/**
 * What a picked day changes when somebody sets the start or the due date. Whichever it was, they go on with the due date: it
 * comes after the start, and whoever has just picked it may change their mind.
 */
export function planDateRangePick(
  field: RangeField,
  day: Day,
  { start_date, due_date }: DateRange,
): Partial<DateRange> {
  if (field === 'due_date' && !(start_date && day < start_date)) return { due_date: day }
  const isBehindDue = !!due_date && day > due_date
  return { start_date: day, ...(isBehindDue && { due_date: null }) }
}

/** How a day looks that lies between the two. */
export function rangeDayStyle(day: Day, { start_date, due_date }: DateRange) {
  if (!start_date || !due_date || day < start_date || day > due_date) return {}
  if (day !== start_date && day !== due_date) return { background: 'var(--rd-primary-soft)', borderRadius: 0 }
  return { background: 'var(--color-primary-action)', color: '#fff', borderRadius: 'var(--rd-radius-sm)' }
}
