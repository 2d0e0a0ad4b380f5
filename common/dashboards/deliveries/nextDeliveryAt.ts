import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { DeliveryFrequency } from '#common/dashboards/deliveries/records.ts'

interface Rhythm {
  frequency: DeliveryFrequency
  delivery_hour: number
}

const isDue: Record<DeliveryFrequency, (day: string) => boolean> = {
  DAILY: () => true,
  WEEKLY: day => new Date(day).getUTCDay() === 1,
  MONTHLY: day => day.endsWith('-01'),
}

/** The next time at which the clocks there show the hour: on any day, on a Monday, or on the first of a month. */
export function nextDeliveryAt({ frequency, delivery_hour }: Rhythm, timeZone: string, now: Date) {
  const time = `${String(delivery_hour).padStart(2, '0')}:00`
  let { day } = clockIn(timeZone, now)
  while (!isDue[frequency](day) || instantIn(timeZone, day, time) <= now) day = addDays(day, 1)
  return instantIn(timeZone, day, time).toISOString()
}
