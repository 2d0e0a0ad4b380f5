import { addDays } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

const [MONDAY, FRIDAY, SATURDAY] = [1, 5, 6]

/** When people mostly want to hear of something again. The week begins on Saturday where Persian is spoken. */
export function snoozePresets(now: Date, language: Language, timeZone: string) {
  const today = clockIn(timeZone, now).day
  const morningIn = (days: number) => instantIn(timeZone, addDays(today, days), '08:00')
  /** How many days it is until such a day of the week comes, which is never today. */
  const daysUntil = (weekday: number) => (weekday - new Date(today).getUTCDay() + 7) % 7 || 7
  const [start, end] = language === 'fa' ? [SATURDAY, FRIDAY] : [MONDAY, SATURDAY]
  return [
    { label: 'Later in 2 hours', date: new Date(now.getTime() + 7_200_000) },
    { label: 'Tomorrow', date: morningIn(1) },
    { label: 'Next week', date: morningIn(daysUntil(start)) },
    { label: 'Next weekend', date: morningIn(daysUntil(end)) },
  ] as const
}
