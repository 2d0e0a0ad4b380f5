import type { QuietHours } from '#common/notifications/settings.ts'

const toMinutes = (time: string) => {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return hours * 60 + minutes
}

function minutesIn(timeZone: string, instant: Date) {
  const format = new Intl.DateTimeFormat('en-GB', { timeZone, hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })
  return toMinutes(format.format(instant))
}

/** How long it stays quiet for the person from this instant on, in minutes. 0 when it is not quiet. */
export function quietMinutes({ enabled, start, end, timeZone }: QuietHours, instant = new Date()) {
  const [from, to] = [toMinutes(start), toMinutes(end)]
  if (!enabled || from === to) return 0
  const now = minutesIn(timeZone || 'Asia/Tehran', instant)
  const isQuiet = from < to ? from <= now && now < to : now >= from || now < to
  return isQuiet ? (to - now + 24 * 60) % (24 * 60) : 0
}
