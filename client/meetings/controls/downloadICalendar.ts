import { downloadBlob } from '#client/core/files/downloads.ts'
import { type ICalendarEventInput, toICalendar } from '#common/meetings/iCalendar.ts'

/** Saves meetings as a file that other calendars read. */
export const downloadICalendar = (fileName: string, events: readonly ICalendarEventInput[]) => {
  const domain: string = import.meta.env.VITE_ICAL_UID_DOMAIN || window.location.hostname
  return downloadBlob(new Blob([toICalendar(events, domain)], { type: 'text/calendar;charset=utf-8' }), fileName)
}
