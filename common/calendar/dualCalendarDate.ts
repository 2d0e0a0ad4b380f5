import { formatDate } from '#common/core/text/dates.ts'

/** Each half keeps its own direction, whatever stands beside it. */
const apart = (text: string) => `\u2068${text}\u2069`

/** A day as both halves of a mixed team know it: "December 30, 2026 / ۰۹ دی ۱۴۰۵". */
export function formatDualCalendarDate(day: string | null | undefined, fallback = '') {
  const plain = day?.slice(0, 10)
  const gregorian = formatDate(plain, 'en', { calendar: 'gregory', dateStyle: 'long' })
  if (!gregorian) return fallback
  const persian = formatDate(plain, 'fa', { calendar: 'persian', day: '2-digit', month: 'long', year: 'numeric' })
  return `${apart(gregorian)} / ${apart(persian)}`
}
