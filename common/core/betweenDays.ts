import { addDays, type Day } from '#common/core/days.ts'
import type { Condition } from '#common/core/search.ts'
import { instantIn } from '#common/core/text/timeZones.ts'

/** Some days of a field. Without the first or the last, all before or after. */
export interface DaysOf<Field extends string> {
  dateField: Field
  from?: Day
  until?: Day
}

/**
 * Days as a person counts them. What holds an instant is compared with when they begin and end in that person's time zone. What holds a plain
 * day has none.
 */
export function betweenDays<Field extends string>(
  { dateField: field, from = '', until = '' }: DaysOf<Field>,
  timeZone?: string,
): Condition<Field>[] {
  if (!from && !until) return []
  if (!timeZone) return [{ field, texts: [from, until], isRange: true }]
  const start = (day: Day) => instantIn(timeZone, day, '00:00')
  const end = until && new Date(start(addDays(until, 1)).getTime() - 1).toISOString()
  return [{ field, texts: [from && start(from).toISOString(), end], isRange: true }]
}
