import type { CalendarEvent } from '#common/calendar/events/calendarEvents.ts'

const LINK = /https?:\/\/[^\s<>"')\]]+/gi
const isLink = (text: string) => /^https?:\/\/\S+$/i.test(text)

/** Whether an address that stands in a text leads to a call, and not to something to read. */
const leadsToCall = (link: string) => /\b(meet|meeting|join|call|conference|room|zoom|teams)/i.test(link)

/** Where people meet, as far as the event says it somewhere, or an empty text. */
export function findMeetingLink({
  meeting_url,
  location,
  agenda,
}: Pick<CalendarEvent, 'meeting_url' | 'location' | 'agenda'>) {
  const known = [meeting_url, location].map(text => text.trim()).find(isLink)
  return known ?? [...agenda.matchAll(LINK)].map(([link]) => link).find(link => isLink(link) && leadsToCall(link)) ?? ''
}
