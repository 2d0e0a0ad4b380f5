import { type Day, daysBetween } from '#common/core/days.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'

const numbers = new Map<Day, number>()

/** Where a day stands among all. A report asks this of the same few days a million times. */
function numberOf(day: Day) {
  let number = numbers.get(day)
  if (number === undefined) setWithLimit(numbers, day, (number = daysBetween('1970-01-01', day)), 10_000)
  return number
}

/** How many days lie between two dates, or null if one of them is missing. */
export function planningDayDiff(from: string | null | undefined, to: string | null | undefined) {
  const days = from && to ? numberOf(to.slice(0, 10)) - numberOf(from.slice(0, 10)) : NaN
  return Number.isNaN(days) ? null : days
}

/** Both ends count, and one that is missing leaves that side open. */
export const isInPeriod = (day: Day, from?: Day, to?: Day) => !!day && (!from || day >= from) && (!to || day <= to)

export const planningSum = (numbers: readonly number[]) => numbers.reduce((sum, each) => sum + each, 0)

export function planningMedian(numbers: readonly number[]) {
  if (!numbers.length) return null
  const sorted = numbers.toSorted((one, other) => one - other)
  const middle = sorted.length >> 1
  return sorted.length % 2 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2
}
