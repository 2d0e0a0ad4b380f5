import { addMinutesIso } from '#common/meetings/addMinutesIso.ts'

/** A meeting, or something else that a calendar shows. */
export interface ICalendarEventInput {
  id?: string
  title?: string
  start_at?: string | null
  end_at?: string | null
  duration_minutes?: number | null
  agenda?: string
  meeting_url?: string
  location?: string
  /** Grows with each version of an event that is sent more than once: a calendar takes no older one. */
  sequence?: number
  /** It does not take place: a calendar that has it takes it out. */
  isCancelled?: boolean
}

/** A line break within a text would begin a line of its own. */
const escapeICalText = (text: string) =>
  text
    .replaceAll('\\', '\\\\')
    .replace(/\r\n?|\n/g, '\\n')
    .replace(/[,;]/g, '\\$&')

const icalDateTime = (time: string | Date) => new Date(time).toISOString().replace(/[-:]|\.\d+/g, '')

/** `domain` makes the id of an event its own among all in the world, and has to stay the same. */
export function toICalendar(events: readonly ICalendarEventInput[], domain: string, now = new Date()) {
  const writeEvent = (event: ICalendarEventInput) => {
    const {
      id,
      title = '',
      start_at,
      end_at,
      duration_minutes,
      agenda,
      meeting_url,
      location,
      sequence,
      isCancelled,
    } = event
    const start = start_at || now.toISOString()
    const description = [agenda, meeting_url && `Join: ${meeting_url}`].filter(Boolean).join('\n\n')
    return [
      'BEGIN:VEVENT',
      `UID:${escapeICalText(`${id || `${title}-${start_at}`}@${domain}`)}`,
      `DTSTAMP:${icalDateTime(now)}`,
      ...(sequence ? [`SEQUENCE:${sequence}`] : []),
      ...(isCancelled ? ['STATUS:CANCELLED'] : []),
      `DTSTART:${icalDateTime(start)}`,
      `DTEND:${icalDateTime(end_at || addMinutesIso(start, duration_minutes || 30))}`,
      `SUMMARY:${escapeICalText(title || 'Ririda event')}`,
      `DESCRIPTION:${escapeICalText(description)}`,
      `LOCATION:${escapeICalText(meeting_url || location || 'Ririda')}`,
      'END:VEVENT',
    ]
  }
  return [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    'PRODID:-//Ririda//Calendar//EN',
    'CALSCALE:GREGORIAN',
    `METHOD:${events.some(({ isCancelled }) => isCancelled) ? 'CANCEL' : 'PUBLISH'}`,
    ...events.flatMap(writeEvent),
    'END:VCALENDAR',
  ].join('\r\n')
}
