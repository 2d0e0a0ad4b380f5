/*
 * Checks when the next delivery falls for each frequency, at eight in Tehran, before, at and after
 * that hour.
 */
import { expect, test } from 'vitest'
import { nextDeliveryAt } from '#common/dashboards/deliveries/nextDeliveryAt.ts'

test.for([
  ['DAILY', '2025-12-15 07:30', '2025-12-15 08:00'],
  ['DAILY', '2025-12-15 08:00', '2025-12-16 08:00'], // exactly now is over
  ['WEEKLY', '2025-12-15 07:30', '2025-12-15 08:00'], // a Monday
  ['WEEKLY', '2025-12-15 09:00', '2025-12-22 08:00'],
  ['MONTHLY', '2025-12-01 07:30', '2025-12-01 08:00'],
  ['MONTHLY', '2025-12-15 12:00', '2026-01-01 08:00'],
  ['MONTHLY', '2026-01-31 09:00', '2026-02-01 08:00'],
] as const)('%s after %s is %s, where its maker is', ([frequency, now, next]) => {
  // The written offset makes the result independent of the machine's own time zone: 08:00 there is
  // 04:30 UTC.
  const inTehran = (text: string) => new Date(`${text.replace(' ', 'T')}+03:30`)
  expect(nextDeliveryAt({ frequency, delivery_hour: 8 }, 'Asia/Tehran', inTehran(now))).toBe(
    inTehran(next).toISOString(),
  )
})
