import { type Day, daysBetween } from '#common/core/days.ts'

type Fields = Record<string, unknown>

function readAmount(value: unknown) {
  const amount = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof amount === 'number' && Number.isFinite(amount) && amount >= 0 ? amount : null
}

/** Under which names older tasks hold their estimate. */
const formerEstimates = [
  'estimated_time_minutes',
  'estimated_minutes',
  'estimate_minutes',
  'time_estimate',
  'estimated_time',
]

/** How much work a task is, in minutes. One that has the field of today goes by that alone, even if it is empty. */
export function estimateMinutes(task: object) {
  const fields = task as Fields
  if ('time_estimate_minutes' in fields) return readAmount(fields.time_estimate_minutes)
  for (const name of formerEstimates) {
    const minutes = readAmount(fields[name])
    if (minutes !== null) return minutes
  }
  const milliseconds = readAmount(fields.time_estimated_ms)
  return milliseconds === null ? null : milliseconds / 60_000
}

interface Planned {
  /** In minutes. */
  estimate: number | null
  start_date?: string | null
  due_date?: string | null
}

const dayOf = (date: string | null | undefined) => date?.slice(0, 10) || null
/** Both ends count. */
const countDays = (from: Day, to: Day) => daysBetween(from, to) + 1

/**
 * How much of the work falls into a period, if it is done evenly from the first day to the last: in minutes, or null if that
 * can not be said.
 */
export function allocatedMinutes({ estimate, start_date, due_date }: Planned, from?: Day | null, to?: Day | null) {
  if (estimate === null || (!from && !to)) return estimate
  const start = dayOf(start_date) ?? dayOf(due_date)
  const due = dayOf(due_date) ?? start
  if (!start || !due || due < start) return null
  const first = from && from > start ? from : start
  const last = to && to < due ? to : due
  return first > last ? 0 : (estimate * countDays(first, last)) / countDays(start, due)
}
