import { expect, test } from 'vitest'
import { readAiUsage } from '#common/admin/aiUsage.ts'

test.each([
  ['2026-12-31', 1, '2026-12-01'],
  ['2027-01-01', 1, '2027-01-01'],
  ['2027-01-14', 15, '2026-12-15'],
  ['2027-01-15', 15, '2027-01-15'],
  ['2027-03-01', 28, '2027-02-28'],
])(
  'on %s the assistant of a workspace that counts from day %s anew has counted since %s',
  (today, reset_day, since) => {
    const usage = { reset_day, monthly_used: 7 }
    expect(readAiUsage(usage, today)).toMatchObject({ monthly_used: 0, used_since: since })
    expect(readAiUsage({ ...usage, used_since: since }, today).monthly_used).toBe(7)
  },
)
