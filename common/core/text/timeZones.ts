import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'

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

/** How far a time zone is from UTC at a moment: "UTC+03:30". An empty text for what is no time zone. */
export function offsetOf(timeZone: string, at = new Date()) {
  try {
    const formatter = intlFormatterPool.dateTimeFormatter('en-US', { timeZone, timeZoneName: 'longOffset' })
    const offset = formatter.formatToParts(at).find(({ type }) => type === 'timeZoneName')?.value ?? ''
    return offset === 'GMT' ? 'UTC+00:00' : offset.replace('GMT', 'UTC')
  } catch {
    return ''
  }
}
