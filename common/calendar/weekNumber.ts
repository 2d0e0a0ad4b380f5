import { addDays, type Day, daysBetween } from '#common/core/days.ts'

/** Which week of its year a day lies in, as the Gregorian calendar counts them: the first one has the first Thursday. */
export function weekNumber(day: Day) {
  const thursday = addDays(day, 3 - ((new Date(day).getUTCDay() + 6) % 7))
  return Math.floor(daysBetween(`${thursday.slice(0, 4)}-01-01`, thursday) / 7) + 1
}
