import type { Day } from '#common/core/days.ts'

export interface DateRange {
  start_date: Day | null
  due_date: Day | null
}
export type RangeField = keyof DateRange

/** What a picked day changes when somebody sets the start or the due date, and which of the two comes next. */
export function planDateRangePick(field: RangeField, day: Day, { start_date, due_date }: DateRange) {
  if (field === 'due_date' && !(start_date && day < start_date))
    return { patch: { due_date: day }, nextField: 'start_date' as const }
  const isBehindDue = !!due_date && day > due_date
  return { patch: { start_date: day, ...(isBehindDue && { due_date: null }) }, nextField: 'due_date' as const }
}

/** How a day looks that lies between the two. */
export function rangeDayStyle(day: Day, { start_date, due_date }: DateRange) {
  if (!start_date || !due_date || day < start_date || day > due_date) return {}
  if (day !== start_date && day !== due_date) return { background: 'var(--rd-primary-soft)', borderRadius: 0 }
  return { background: 'var(--color-primary-action)', color: '#fff', borderRadius: 'var(--rd-radius-sm)' }
}
