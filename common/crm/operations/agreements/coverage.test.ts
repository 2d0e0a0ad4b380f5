import { expect, test } from 'vitest'
import {
  coverageOf,
  endOfAgreement,
  lastDayOfAgreement,
  parseAgreementValidity,
  periodAt,
  periodsWith,
} from '#common/crm/operations/agreements/coverage.ts'

const day = (date: string) => `2026-${date}T00:00:00.000Z`
const now = day('06-01')
const first = { version: 1, from: day('01-01'), until: day('12-31') }
const second = { version: 2, from: day('05-01'), until: day('07-01') }
const account = { coverage_state: 'ACTIVE', version: 2, periods: [first, second] } as const
const sources = { customer: { archived_at: null }, product: { archived: false } }

test('the newest version that is valid today counts, and after it the one before', () => {
  const versionAt = (date: string) => periodAt({ periods: [second, first] }, day(date))?.version
  expect(['04-30', '05-01', '07-01', '12-31'].map(versionAt)).toEqual([1, 2, 1, undefined])
  expect(endOfAgreement({ periods: [first, second] })).toBe(first.until)
})

test('an agreement ends on the day that it is where it holds', () => {
  const periods = [second, { ...first, until: '2026-12-31T20:30:00.000Z', timezone: 'Asia/Tehran' }]
  expect(lastDayOfAgreement({ periods }, 'UTC')).toBe('2027-01-01')
  expect(lastDayOfAgreement({ periods: [second] }, 'UTC')).toBe('2026-07-01')
})

test('what can not count any more is forgotten with the next version', () => {
  const old = { version: 1, from: day('01-01'), until: day('05-31') }
  const third = { version: 3, from: day('04-01'), until: day('08-01') }
  expect(periodsWith([old, second], third, now)).toEqual([third])
  expect(periodsWith([first], third, now)).toEqual([first, third])
})

test.for([
  ['ELIGIBLE', {}, {}],
  ['ARCHIVED', { archived_at: now, coverage_state: 'REVOKED' }, {}],
  ['SOURCE_ARCHIVED', {}, { customer: { archived_at: now } }],
  ['SOURCE_ARCHIVED', {}, { product: undefined }],
  ['SUSPENDED', { coverage_state: 'SUSPENDED' }, {}],
  ['NO_AGREEMENT', { version: 0, periods: [] }, {}],
  ['OUTSIDE_VALIDITY', { periods: [{ ...first, until: now }] }, {}],
] as const)('a service account is %s with %j and %j', ([reason, change, source]) => {
  expect(coverageOf({ ...account, ...change } as never, { ...sources, ...source }, now)).toBe(reason)
})

test.for([
  ['2026-07-01T09:00', '2026-07-02T09:00', ['2026-07-01T07:00:00.000Z', '2026-07-02T07:00:00.000Z']],
  ['2026-02-30T10:00', '2026-07-02T09:00', undefined],
  ['2026-03-29T02:30', '2026-07-02T09:00', undefined], // the clocks leave that hour out
  ['2026-07-01T09:00', '2026-07-01T09:00', undefined],
  ['2026-07-01T09:00', '', undefined],
] as const)('from %s until %s by the clocks of Berlin', ([validFrom, validUntil, expected]) => {
  const parsed = parseAgreementValidity({ validFrom, validUntil, serviceTimezone: 'Europe/Berlin' })
  expect(parsed && [parsed.valid_from, parsed.valid_until]).toEqual(expected)
})
