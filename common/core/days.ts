/** A plain day, as records store it: "2025-12-15". */
export type Day = string

export const isDay = (text: string): text is Day => /^\d{4}-\d\d-\d\d$/.test(text)

/** That of the clock on the wall here. */
export const toDayKey = (date: Date): Day =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map((part, at) => String(part).padStart(at ? 2 : 4, '0'))
    .join('-')

/** For what is counted by the clocks of UTC, wherever somebody is. */
export const utcDayOf = (instant: string): Day => instant.slice(0, 10)

export const addDays = (day: Day, days: number): Day =>
  new Date(Date.parse(day) + days * 86_400_000).toISOString().slice(0, 10)

export const daysBetween = (from: Day, to: Day) => (Date.parse(to) - Date.parse(from)) / 86_400_000

/** "2025-02-30" has the form of a day, and is none. */
export const isRealDay = (text: string) => isDay(text) && !Number.isNaN(Date.parse(text)) && addDays(text, 0) === text
