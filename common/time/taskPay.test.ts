/*
 * Checks what a part of the work on a task earns, and how money and hours are written.
 */
import { expect, test } from 'vitest'
import { formatTrackedDuration } from '#common/core/text/durations.ts'
import { formatPayout, type Pay, payoutOf } from '#common/time/taskPay.ts'

const hour = (hours: number) => ({ seconds: hours * 3600, entries: 1 })

// One hour of four earns 1000000 × 3600 / 14400 = 250000. Without any seconds the entries count
// instead: 90 × 1 / 3 = 30. An hourly rate ignores the whole: 0.10 × 5400 / 3600 = 0.15.
test.for<[string, Partial<Pay>, Parameters<typeof payoutOf>[1], Parameters<typeof payoutOf>[2], string]>([
  ['a share of a fixed amount', { fixed_amount: '1000000' }, hour(1), hour(4), '250000'],
  ['that amount alone, if there is a rate too', { fixed_amount: '1000', hourly_rate: '80' }, hour(3), hour(4), '750'],
  ['an even share where nobody has any time', { fixed_amount: '90' }, hour(0), { seconds: 0, entries: 3 }, '30'],
  ['each hour', { hourly_rate: '0.10' }, { seconds: 5400, entries: 1 }, hour(9), '0.15'],
  ['nothing', {}, hour(1), hour(1), '0'],
])('work earns %s', ([, pay, part, whole, earned]) => {
  // `pay` is spread last, so a case names only what matters to it; "0" counts as not set.
  expect(payoutOf({ hourly_rate: '0', fixed_amount: '0', currency: 'EUR', ...pay }, part, whole)).toBe(earned)
})

test('money and hours are written as people read them', () => {
  expect([
    formatPayout({ amount: '1250.5', currency: 'USD' }, 'en'),
    formatPayout({ amount: '1250.5', currency: 'TOMAN' }, 'en'),
    formatPayout({ amount: '1250', currency: 'RIAL' }, 'fa'),
    formatPayout({ amount: '0.00', currency: 'EUR' }, 'en'),
  ]).toEqual(['USD 1,250.5', '1,250.5 Toman', '۱٬۲۵۰ ریال', '-'])
  // Seconds left over are dropped: 59 make no minute, 3900 are 65 minutes.
  expect([59, 3900, 7260].map(seconds => formatTrackedDuration(seconds))).toEqual(['0m', '1h 5m', '2h 1m'])
})
