import type { CalendarChoice } from '#common/calendar/records.ts'

const calendars = { jalali: 'persian', gregorian: 'gregory', language: undefined } as const

/** What `formatDate` takes for the calendar of a workspace. Without a choice, dates go by the language. */
export function inCalendar(choice?: CalendarChoice | null) {
  const calendar = choice && calendars[choice]
  return calendar ? { calendar } : {}
}
