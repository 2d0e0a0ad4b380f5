import { expect, test } from 'vitest'
import type { Language } from '#common/core/text/language.ts'
import { meetingOccurrenceDates } from '#common/meetings/meetingOccurrenceDates.ts'
import { meetingRecurrenceLabel, recurrencePresetOptions } from '#common/meetings/meetingRecurrenceLabel.ts'
import { dedupeMeetingSeries } from '#common/meetings/meetingSeriesKey.ts'
import { type MeetingRecurrence, normalizeMeetingRecurrence } from '#common/meetings/normalizeMeetingRecurrence.ts'

const custom = (rule: Partial<MeetingRecurrence>) => ({ preset: 'custom', endType: 'count', ...rule })

test.each<[string, string, object, string]>([
  ['once', '2025-1-5', { preset: 'none', count: 5 }, '2025-1-5'],
  [
    'on the 31st, or the last day of a shorter month',
    '2025-01-31',
    custom({ frequency: 'month', count: 4 }),
    '2025-01-31 2025-02-28 2025-03-31 2025-04-30',
  ],
  [
    'on the last Friday of the month',
    '2025-01-31',
    { preset: 'monthly', count: 4 },
    '2025-01-31 2025-02-28 2025-03-28 2025-04-25',
  ],
  ['on the second Tuesday', '2025-11-11', { preset: 'monthly', count: 3 }, '2025-11-11 2025-12-09 2026-01-13'],
  [
    'every year on a day that most years lack',
    '2024-02-29',
    { preset: 'yearly', count: 5 },
    '2024-02-29 2025-02-28 2026-02-28 2027-02-28 2028-02-29',
  ],
  [
    'on the 30th of Persian months, or the 29th of Esfand',
    '2026-12-21',
    custom({ frequency: 'month', count: 5, calendar: 'persian' }),
    '2026-12-21 2027-01-20 2027-02-19 2027-03-20 2027-04-19',
  ],
  [
    'on the first day of each Persian year',
    '2026-03-21',
    { preset: 'yearly', count: 5, calendar: 'persian' },
    '2026-03-21 2027-03-21 2028-03-20 2029-03-20 2030-03-21',
  ],
  [
    'on the first Wednesday of Persian months',
    '2026-12-23', // 2 Dey
    { preset: 'monthly', count: 4, calendar: 'persian' },
    '2026-12-23 2027-01-27 2027-02-24 2027-03-24',
  ],
  [
    'on the last Wednesday of Persian months',
    '2027-03-17', // 26 Esfand
    { preset: 'monthly', count: 3, calendar: 'persian' },
    '2027-03-17 2027-04-14 2027-05-19',
  ],
  [
    'every second week, counted from the first day',
    '2025-01-01',
    custom({ frequency: 'week', interval: 2, weekDays: ['MO', 'WE'], count: 4 }),
    '2025-01-01 2025-01-06 2025-01-15 2025-01-20',
  ],
  [
    'from the next such weekday on',
    '2025-01-01',
    custom({ frequency: 'week', weekDays: ['MO'], count: 2 }),
    '2025-01-06 2025-01-13',
  ],
  ['on working days', '2025-01-03', { preset: 'weekdays', count: 3 }, '2025-01-03 2025-01-06 2025-01-07'],
  [
    'until a day, with it',
    '2025-01-30',
    custom({ frequency: 'day', endType: 'date', endDate: '2025-02-01' }),
    '2025-01-30 2025-01-31 2025-02-01',
  ],
  ['never, if that day is over', '2025-01-30', { preset: 'daily', endType: 'date', endDate: '2025-01-29' }, ''],
  ['never without a first day', 'soon', { preset: 'daily' }, ''],
])('a meeting takes place %s', (_, start, rule, days) => {
  expect(meetingOccurrenceDates(start, rule).join(' ')).toBe(days)
})

test('a series ends at its limit, and has as many meetings as were asked for however rare they are', () => {
  const endless = { preset: 'daily', endType: 'never' }
  const lengths = [undefined, 0, 3, 500].map(maxOccurrences =>
    meetingOccurrenceDates('2025-01-01', endless, { maxOccurrences }),
  )
  expect(lengths.map(({ length }) => length)).toEqual([52, 52, 3, 250])
  const rare = custom({ frequency: 'week', interval: 99, count: 12 })
  expect(meetingOccurrenceDates('2025-01-01', rare)).toHaveLength(12)
  const ages = custom({ frequency: 'year', interval: 99, count: 250 })
  expect(meetingOccurrenceDates('2025-01-01', ages, { maxOccurrences: 250 }).at(-1)).toBe('9945-01-01')
  const persian = { ...ages, interval: 98.5, calendar: 'persian' }
  expect(meetingOccurrenceDates('2025-01-01', persian, { maxOccurrences: 250 }).at(-1)).toMatch(/^99/)
})

test('whatever is stored of a rule makes a whole one', () => {
  const usual = { preset: 'none', frequency: 'week', interval: 1, weekDays: ['WE'], endType: 'count', count: 10 }
  expect(normalizeMeetingRecurrence(null, '2025-01-01')).toEqual({ ...usual, endDate: '' })
  const odd = { preset: 'hourly', interval: '150', weekDays: ['mo', 'xx', 'MO'], count: 1, endDate: null }
  expect(normalizeMeetingRecurrence(odd, '2025-01-01')).toEqual({
    ...usual,
    interval: 99,
    weekDays: ['MO'],
    count: 2,
    endDate: '',
  })
})

test.each<[Language, string[]]>([
  ['en', ['Weekly on Friday', 'Monthly on the last Friday', 'Annually on 31 January']],
  ['fa', ['هفتگی در جمعه', 'ماهانه در آخرین جمعه', 'سالانه در ۱۲ بهمن']],
  ['tr', ['Her hafta Cuma günü', 'Her ayın son Cuma günü', 'Her yıl 31 Ocak']],
])('the choices name the day (%s)', (language, labels) => {
  const options = recurrencePresetOptions('2025-01-31', language)
  expect(options.slice(2, 5).map(({ label }) => label)).toEqual(labels)
})

test.each([
  [{ start_date: '2025-01-22' }, ''],
  [{ series_id: 'a' }, 'Repeats'],
  [{ recurrence: { preset: 'custom' } }, 'Repeats · Custom…'],
  [
    { start_date: '2026-12-23', recurrence: { preset: 'monthly', calendar: 'persian' } },
    'Repeats · Monthly on the 1st Wednesday',
  ],
  [
    { start_date: '2025-02-28', recurrence: { preset: 'monthly', firstDate: '2025-01-22' } },
    'Repeats · Monthly on the 4th Wednesday',
  ],
])('of %j people read "%s"', (meeting, label) => {
  expect(meetingRecurrenceLabel(meeting)).toBe(label)
})

test.each([
  ['weekly', 'Asia/Tehran', 'Repeats · Weekly on Thursday'],
  ['weekly', 'America/New_York', 'Repeats · Weekly on Wednesday'],
  ['yearly', 'Asia/Tehran', 'Repeats · Annually on 31 December'],
  ['monthly', 'Asia/Tehran', 'Repeats'],
  ['weekdays', 'Asia/Tehran', 'Repeats'],
  ['daily', 'Asia/Tehran', 'Repeats · Daily'],
])('of a %s meeting late on a Wednesday in Berlin, people in %s read "%s"', (preset, timezone, label) => {
  const meeting = { start_date: '2026-12-30', start_at: '2026-12-30T21:00:00.000Z', recurrence: { preset } }
  expect(meetingRecurrenceLabel(meeting, 'en', timezone)).toBe(label)
})

test('lists show one meeting of each series, the one that matters if there is such', () => {
  const meetings = [
    { id: 'a1', series_id: 'a', workspace_id: 'one' },
    { id: 'b', workspace_id: 'one' },
    { id: 'a2', series_master_id: 'a', workspace_id: 'one' },
    { id: 'a3', series_id: 'a', workspace_id: 'two' },
    { id: 'b', workspace_id: 'one' },
  ]
  expect(dedupeMeetingSeries(meetings, new Set(['a2'])).map(({ id }) => id)).toEqual(['a2', 'b', 'a3'])
})
