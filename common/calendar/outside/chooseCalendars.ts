import type { OutsideCalendar } from '#common/calendar/outside/records.ts'

export interface CalendarChoice {
  /** Those that show. */
  calendar_ids?: readonly string[]
  /** To which copies go. */
  default_calendar_id?: string
}

export const chooseCalendars = (
  calendars: readonly OutsideCalendar[],
  { calendar_ids, default_calendar_id }: CalendarChoice,
): OutsideCalendar[] =>
  calendars.map(each => ({
    ...each,
    selected: calendar_ids ? calendar_ids.includes(each.id) : each.selected,
    is_default: default_calendar_id ? each.id === default_calendar_id : each.is_default,
  }))

/** The calendar to which copies go, if somebody may write to any. */
export function copyTarget(calendars: readonly OutsideCalendar[]) {
  const writable = calendars.filter(each => each.writable)
  return writable.find(each => each.is_default) ?? writable.find(each => each.primary) ?? writable[0]
}
