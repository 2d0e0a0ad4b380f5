/*
 * Checks how loosely stored schedule values are brought into shape, and which drafts are refused
 * with a message. Days, times and zones that can not be used are dropped or give way to a
 * fallback. The cases share no state, and take what they do not name from `defaultWorkSchedule`.
 */
import { expect, test } from 'vitest'
import {
  defaultWorkSchedule,
  normalizeScheduleTime,
  normalizeWorkDays,
  normalizeWorkspaceSchedule,
  resolveScheduleTimeZone,
  toggleWorkDay,
  validateScheduleDraft,
} from '#common/calendar/workSchedule.ts'

// Text that is no JSON is split at its commas. Names are trimmed but must match in case, so ' Tue
// ' stays and 'mon' goes.
test.for([
  ['Fri, Mon,Fri', ['Mon', 'Fri']],
  ['["Sun", "Sat"]', ['Sat', 'Sun']],
  [7, []],
  [['mon', ' Tue ', null], ['Tue']],
])('work days out of %j', ([given, days]) => expect(normalizeWorkDays(given)).toEqual(days))

test('a day is switched on and off, and nothing else', () => {
  expect(toggleWorkDay(['Wed', 'Mon'], 'Tue')).toEqual(['Mon', 'Tue', 'Wed'])
  expect(toggleWorkDay(['Mon', 'Wed'], 'Mon')).toEqual(['Wed'])
  // The unknown day is first added to the list, then dropped as that is normalized again.
  expect(toggleWorkDay(['Mon', 'Wed'], 'Someday')).toEqual(['Mon', 'Wed'])
})

test('only an end can be midnight, and a broken time is replaced', () => {
  expect(normalizeScheduleTime('24:00', '18:00', { end: true })).toBe('24:00')
  expect(normalizeScheduleTime('24:00', '09:00')).toBe('09:00')
  expect(normalizeScheduleTime(' 08:15 ', '09:00')).toBe('08:15')
  expect(normalizeScheduleTime('8:15', '09:00')).toBe('09:00')
})

test('a zone that nobody has chosen gives way to that of whoever asks', () => {
  expect(resolveScheduleTimeZone('Asia/Yerevan', 'Europe/Berlin')).toBe('Europe/Berlin')
  expect(resolveScheduleTimeZone('Asia/Yerevan', 'Asia/Yerevan')).toBe('Asia/Yerevan')
  expect(resolveScheduleTimeZone(' ', '')).toBe('UTC')
  // With this source the stored zone counts as chosen, so the caller's Berlin does not replace it.
  const chosen = { timezone: 'Asia/Yerevan', timezone_source: 'workspace' }
  expect(normalizeWorkspaceSchedule(chosen, 'Europe/Berlin')).toEqual(defaultWorkSchedule('Asia/Yerevan'))
})

test.for([
  [{ start_time: '00:00', end_time: '24:00' }, ''],
  [{ work_days: [] }, 'Choose at least one work day.'],
  [{ start_time: '18:00' }, 'Opening and closing times must differ; use 00:00–24:00 for a full day'],
  [{ holidays: ['2026-02-30'] }, 'Choose a valid holiday date from 1970 to 2100.'],
  [{ holidays: ['1969-12-31'] }, 'Choose a valid holiday date from 1970 to 2100.'],
  [{ holidays: [''] }, 'Choose a valid holiday date from 1970 to 2100.'],
  [{ holidays: ['2026-03-21', '2026-03-21'] }, 'Each holiday date may appear only once.'],
] as const)('a schedule with %j', ([change, problem]) => {
  // A start of 18:00 meets the default end here, hence the message about equal times.
  const schedule = { ...defaultWorkSchedule('UTC'), ...change } as ReturnType<typeof defaultWorkSchedule>
  expect(validateScheduleDraft(schedule)).toBe(problem)
})
