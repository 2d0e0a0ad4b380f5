import type { WorkSchedule } from '#common/calendar/workSchedule.ts'
import { type WorkIntervals, type WorkPeriod, workPeriods } from '#common/calendar/workTime.ts'

const MINUTE_MS = 60_000
const QUARTER_MS = 15 * MINUTE_MS
export const SLOT_MINUTES = 45
/** So far ahead it looks. */
export const FREE_DAYS = 31

const nextQuarter = (at: number) => Math.ceil(at / QUARTER_MS) * QUARTER_MS

/** The first stretch of so many minutes between two instants in which nothing happens. */
export function firstGap(busy: readonly WorkPeriod[], start: number, end: number, minutes = SLOT_MINUTES) {
  const length = minutes * MINUTE_MS
  let at = start
  for (const taken of busy.toSorted((one, other) => one.start - other.start)) {
    if (taken.start >= at + length) break
    at = Math.max(at, taken.end)
  }
  return at + length <= end ? { start: at, end: at + length } : undefined
}

interface Asked {
  /** Since 1970, as `Date.now()`. */
  now: number
  busy: readonly WorkPeriod[]
  schedule: WorkSchedule
  own?: WorkIntervals
  /** At night and on free days as well. */
  isAnyTime?: boolean
}

/** When somebody has time next for 45 minutes: while they work, or at any time when they are not away. */
export function nextFreeSlot({ now, busy, schedule, own, isAnyTime }: Asked) {
  const from = nextQuarter(now)
  const until = from + FREE_DAYS * 24 * 60 * MINUTE_MS
  const leave = (own?.leave ?? []).map(({ start_at, end_at }) => ({
    start: Date.parse(start_at),
    end: Date.parse(end_at),
  }))
  const periods = isAnyTime ? [{ start: from, end: until }] : workPeriods(schedule, new Date(from), own)
  for (const { start, end } of periods) {
    if (start >= until) return
    const gap = firstGap([...busy, ...leave], nextQuarter(start), end)
    if (gap) return gap
  }
}
