/*
 * Checks the helpers behind the organization chart and official numbers: unit codes and names, the
 * tree, years, capacity and field readiness. Many inputs are spread over `newUnit` or `newSeries`,
 * so a changed default there can shift the expected values here. Instants are fixed, so results do
 * not depend on the clock.
 */
import { expect, test } from 'vitest'
import { capacityOf, newSeries, numberPattern, officialNumber, yearOf } from '#common/office/numbering.ts'
import { isRegistrationFieldReady } from '#common/office/registration.ts'
import {
  newUnit,
  suggestUnitCode,
  type UnitNode,
  unitDisplayName,
  unitLocalizedNames,
  unitTree,
} from '#common/office/units.ts'

// SALES and SALES-2 are taken, hence SALES-3. A code must begin with a letter, so "2nd floor" gets
// DEPT- in front. The long name is cut at 28 characters, just after "NAME-", and loses that last
// hyphen.
test.each([
  ['Sales & Marketing', 'SALES-MARKETING'],
  ['Sales', 'SALES-3'],
  ['منابع انسانی', 'MNABA-ANSANY'],
  ['İnsan Kaynakları', 'INSAN-KAYNAKLARI'],
  ['2nd floor', 'DEPT-2ND-FLOOR'],
  ['!?', 'DEPT'],
  ['A very long department name for testing purposes', 'A-VERY-LONG-DEPARTMENT-NAME'],
  [' ', ''],
])('a unit called %j gets the code %s', (name, code) => {
  expect(suggestUnitCode(name, [{ code: 'SALES' }, { code: 'SALES-2' }])).toBe(code)
})

test('a unit is called what it is called in the language of the reader, older ones too', () => {
  const old = { id: 'hr', name: 'People', nameFa: 'منابع انسانی' }
  // A unit with an id counts as named in English, whatever the reader's language; only one without
  // an id takes that language.
  expect(unitLocalizedNames(old, 'fa')).toEqual({ primary: 'en', translations: { fa: 'منابع انسانی' } })
  expect([unitDisplayName(old, 'fa'), unitDisplayName(old, 'tr')]).toEqual(['منابع انسانی', 'People'])
  expect(unitLocalizedNames(newUnit, 'fa')).toEqual({ primary: 'fa', translations: {} })
})

test('the chart shows what fits a search with all above it, and nothing that is gone', () => {
  const unit = (id: string, parentId: string, more = {}) => ({ ...newUnit, id, name: id, code: id, parentId, ...more })
  // Archive stands at the top because its parent is archived and left out, which does not hide the
  // units below it.
  const units = [
    unit('Head office', ''),
    unit('Sales', 'Head office'),
    unit('Export', 'Sales', { nameFa: 'صادرات' }),
    unit('Old wing', 'Head office', { archived: true }),
    unit('Archive', 'Old wing'),
  ]
  const outline = (nodes: UnitNode<{ id: string }>[]): unknown =>
    Object.fromEntries(nodes.map(({ unit, children }) => [unit.id, outline(children)]))
  expect(outline(unitTree(units))).toEqual({ 'Head office': { Sales: { Export: {} } }, Archive: {} })
  // Only Export matches, by its Persian name; the two above it stay because they have a child to
  // show.
  expect(outline(unitTree(units, 'صادر'))).toEqual({ 'Head office': { Sales: { Export: {} } } })
  expect(outline(unitTree(units, 'arch'))).toEqual({ Archive: {} })
})

test('a number has the year of its series', () => {
  const noon = new Date('2026-09-01T08:30:00Z')
  const series = { ...newSeries, prefix: 'SAL-OUT' }
  expect(officialNumber(series, yearOf(series, noon), 1000)).toBe('SAL-OUT-1405-1000')
  // Tehran is 3:30 ahead of UTC, so it is already 00:30 on 1 January there.
  expect(yearOf({ calendar: 'gregory', timezone: 'Asia/Tehran' }, new Date('2026-12-31T21:00:00Z'))).toBe('2027')
  expect(numberPattern({ ...series, start: '7' })).toBe('SAL-OUT-YYYY-0007')
})

// Without a counter for 1405 the last one counts as -1, so `start` decides, even when it is zero.
// Going on from 1800 gives 1801, with 1999 - 1801 + 1 = 199 left. A warning comes at 50 or fewer.
test.each([
  ['begins anew each year', { annualReset: true }, { 1404: 1800 }, { next: 1000, remaining: 1000, warning: false }],
  ['goes on over the years', { annualReset: false }, { 1404: 1800 }, { next: 1801, remaining: 199, warning: false }],
  ['warns before its end', { annualReset: true }, { 1405: 1950 }, { next: 1951, remaining: 49, warning: true }],
  ['can begin with zero', { start: '0', end: '9' }, {}, { next: 0, remaining: 10, warning: true }],
  ['has no end', { annualReset: true, end: '' }, {}, { next: 1000, remaining: null, warning: false }],
])('a series %s', (_, rules, counters: Record<string, number>, capacity) => {
  expect(capacityOf({ ...newSeries, end: '1999', ...rules }, counters, '1405')).toEqual(capacity)
})

// `series_ids` wins over `series_id`, so in the last row only "out" is allowed and the fixed "in"
// fails.
test.each([
  ['its fixed series', { series_id: 'in' }, true],
  ['a series that is gone', { series_id: 'gone' }, false],
  ['no series', {}, false],
  ['several to choose from', { mode: 'select' as const, series_ids: ['in', 'out'] }, true],
  ['a fixed series that is not allowed', { mode: 'fixed' as const, series_id: 'in', series_ids: ['out'] }, false],
])('a field with %s is ready: %s %s', (_, settings, isReady) => {
  const series = ['in', 'out'].map(id => ({ id, name: id, prefix: id }))
  expect(isRegistrationFieldReady(settings, { ready: true, series })).toBe(isReady)
  expect(isRegistrationFieldReady(settings, { ready: false, series })).toBe(false)
})
