import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

/** What the clocks and calendars of a time zone show at an instant, as "2026-12-25T09:30". */
export function formatZonedDateTimeInput(instant: string | null | undefined, timeZone: string) {
  if (!instant) return ''
  const { day, time } = clockIn(timeZone, new Date(instant))
  return `${day}T${time}`
}

/** The instant at which they show it. Nothing if they never do, as in the night in which they are put forward. */
export function readZonedDateTimeInput(text: string, timeZone: string) {
  const [day, time] = text.split('T')
  const instant = day && time ? instantIn(timeZone, day, time) : undefined
  if (!instant || Number.isNaN(instant.getTime())) return
  const at = instant.toISOString()
  return formatZonedDateTimeInput(at, timeZone) === text ? at : undefined
}
