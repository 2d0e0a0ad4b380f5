import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'
import { locales } from '#common/core/text/numbers.ts'

/** Where most people of the product are. */
const PREFERRED_TIME_ZONES = [
  'Asia/Tehran',
  'Asia/Dubai',
  'Europe/Berlin',
  'Europe/London',
  'America/New_York',
  'America/Los_Angeles',
]

/** Every time zone that the platform knows, those of most people first. */
export function listTimeZones(): string[] {
  let known: string[] = []
  try {
    known = Intl.supportedValuesOf('timeZone')
  } catch {
    // an old platform can not say
  }
  if (!known.length) return [...PREFERRED_TIME_ZONES]
  return [...new Set([...PREFERRED_TIME_ZONES.filter(zone => known.includes(zone)), 'UTC', ...known])]
}

/** The time zone of this device. */
export const browserTimeZone = () => new Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC'

/** "Asia/Tehran · UTC+03:30", or the name alone if the platform does not know it. */
export function timeZoneLabel(zone: string | null | undefined, at = new Date()) {
  if (!zone) return ''
  const offset = offsetOf(zone, at)
  return offset ? `${zone} · ${offset}` : zone
}

/** "Iran Time", as people call it, or the name itself if the platform does not know it. */
export function timeZoneName(timeZone: string, language: Language) {
  if (timeZone === 'UTC') return timeZone
  try {
    const formatter = intlFormatterPool.dateTimeFormatter(locales[language], { timeZone, timeZoneName: 'shortGeneric' })
    return formatter.formatToParts().find(({ type }) => type === 'timeZoneName')?.value ?? timeZone
  } catch {
    return timeZone
  }
}

/** How far a time zone is from UTC at a moment: "UTC+03:30". An empty text for what is no time zone. */
function offsetOf(timeZone: string, at = new Date()) {
  try {
    const formatter = intlFormatterPool.dateTimeFormatter('en-US', { timeZone, timeZoneName: 'longOffset' })
    const offset = formatter.formatToParts(at).find(({ type }) => type === 'timeZoneName')?.value ?? ''
    return offset === 'GMT' ? 'UTC+00:00' : offset.replace('GMT', 'UTC')
  } catch {
    return ''
  }
}

/** The instant at which the clocks of a time zone show this. */
export function instantIn(timeZone: string, day: string, time = '09:00') {
  const at = (instant: Date) => new Date(`${day}T${time}${offsetOf(timeZone, instant).slice(3)}`)
  // The first guess may lie on the other side of a night in which the clocks change.
  return at(at(new Date(`${day}T${time}Z`)))
}

/**
 * The instants at which the clocks of a time zone show this, such as "2025-12-15T09:00", the first one first: none where they skip it, and
 * two where they go back. Each says itself how the clocks stand then.
 */
export function campaignScheduleChoices(local: string, timeZone: string): { instant: string; label: string }[] {
  const base = Date.parse(`${local}Z`)
  if (!/^\d{4}-\d\d-\d\dT\d\d:\d\d$/.test(local) || !base || new Date(base).toISOString().slice(0, 16) !== local)
    return []
  const offsets = new Set<string>()
  for (let halfHours = -72; halfHours <= 72; halfHours++)
    offsets.add(offsetOf(timeZone, new Date(base + halfHours * 1_800_000)))
  offsets.delete('')
  const shows = ({ day, time }: ReturnType<typeof clockIn>) => `${day}T${time}` === local
  return [...offsets]
    .map(offset => new Date(`${local}${offset.slice(3)}`))
    .filter(instant => shows(clockIn(timeZone, instant)))
    .toSorted((one, other) => one.getTime() - other.getTime())
    .map(instant => ({
      instant: instant.toISOString(),
      label: intlFormatterPool
        .dateTimeFormatter('en-GB', {
          timeZone,
          day: '2-digit',
          month: '2-digit',
          year: 'numeric',
          hour: '2-digit',
          minute: '2-digit',
          timeZoneName: 'shortOffset',
        })
        .format(instant),
    }))
}

/** As Swedes write it: "2025-12-15 09:00". */
const clock = { year: 'numeric', month: '2-digit', day: '2-digit', hour: '2-digit', minute: '2-digit' } as const

/** What the clocks and calendars of a time zone, or else of this device, show at an instant: "2025-12-15" and "09:00". */
export function clockIn(timeZone: string | undefined, instant: Date) {
  if (Number.isNaN(instant.getTime())) return { day: '', time: '' }
  const [day = '', time = ''] = intlFormatterPool
    .dateTimeFormatter('sv', { ...clock, timeZone })
    .format(instant)
    .split(' ')
  return { day, time }
}

/** Its city as the platform calls it: "Asia/Tehran" is "Tehran". */
export const plainName = (zone: string) => zone.slice(zone.lastIndexOf('/') + 1).replaceAll('_', ' ')
