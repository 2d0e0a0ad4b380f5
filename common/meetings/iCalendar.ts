import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { browserTimeZone, instantIn } from '#common/core/text/timeZones.ts'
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
    const { id, title = '', start_at, end_at, duration_minutes, agenda, meeting_url, location } = event
    const start = start_at || now.toISOString()
    const description = [agenda, meeting_url && `Join: ${meeting_url}`].filter(Boolean).join('\n\n')
    return [
      'BEGIN:VEVENT',
      `UID:${escapeICalText(`${id || `${title}-${start_at}`}@${domain}`)}`,
      `DTSTAMP:${icalDateTime(now)}`,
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
    'METHOD:PUBLISH',
    ...events.flatMap(writeEvent),
    'END:VCALENDAR',
  ].join('\r\n')
}

export interface ImportedCalendarEvent {
  external_id: string
  title: string
  agenda: string
  location: string
  start_at: string
  end_at: string
  provider: string
  all_day: boolean
}

const unescapeICalText = (text: string) =>
  text.replace(/\\([nN,;\\])/g, (_, sign: string) => (/n/i.test(sign) ? '\n' : sign))

/** An instant, a plain day for one without a time, or an empty text for what is neither. */
function parseICalDate(text: string, zone: string) {
  const value = text.trim()
  const [, year, month, day, hour, minute, second = '00', utc] =
    /^(\d{4})(\d\d)(\d\d)(?:T(\d\d)(\d\d)(\d\d)?(Z)?)?$/.exec(value) ?? []
  const date = year ? `${year}-${month}-${day}` : value
  if (!hour) return Number.isNaN(Date.parse(date)) ? '' : date
  const at = instantIn(utc ? 'UTC' : zone, date, `${hour}:${minute}:${second}`)
  return Number.isNaN(at.getTime()) ? '' : at.toISOString()
}

/** The name of a property, what else it says of itself, and its value. Only a colon outside of quotes ends the first two. */
const property = /^([^:;]+)((?:;(?:"[^"]*"|[^":])*)?):(.*)$/

/**
 * The events of a file of another calendar. Times without a zone are those of `timeZone`. What has no readable start is left
 * out, and so is what lies within an event, such as its alarms.
 */
export function parseICalendarEvents(
  text: string,
  { provider = 'imported', timeZone = browserTimeZone() } = {},
): ImportedCalendarEvent[] {
  const events: Record<string, string>[] = []
  let event: Record<string, string> | undefined
  let inner = 0
  for (const line of text
    .replace(/\r\n?/g, '\n')
    .replace(/\n[ \t]/g, '')
    .split('\n')) {
    const [, key = '', parameters = '', value = ''] = property.exec(line.trim()) ?? []
    const name = key.toUpperCase()
    const component = value.toUpperCase()
    if (name === 'BEGIN' && component === 'VEVENT') {
      event = {}
      inner = 0
    } else if (name === 'END' && component === 'VEVENT') {
      if (event?.DTSTART) events.push(event)
      event = undefined
    } else if (name === 'BEGIN') inner++
    else if (name === 'END') inner--
    else if (event && !inner) {
      const [, zone = ''] = /;TZID="?([^";]+)/i.exec(parameters) ?? []
      event[name] = name.startsWith('DT') ? parseICalDate(value, isTimeZone(zone) ? zone : timeZone) : value
    }
  }
  return events.map(({ UID, SUMMARY = '', DESCRIPTION = '', LOCATION = '', DTSTART = '', DTEND }, at) => ({
    external_id: UID || `${provider}-${DTSTART}-${at}`,
    title: unescapeICalText(SUMMARY) || 'Imported event',
    agenda: unescapeICalText(DESCRIPTION),
    location: unescapeICalText(LOCATION),
    start_at: DTSTART,
    end_at: DTEND || addMinutesIso(DTSTART, 30),
    provider,
    all_day: /^\d{4}-\d\d-\d\d$/.test(DTSTART),
  }))
}
