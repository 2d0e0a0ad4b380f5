/*
 * Checks how the working week of a workspace is cut into daily pieces for a viewer's time zone,
 * and which hours the calendar then spans. `hoursOf` flattens each result into short text.
 */
import { expect, test } from 'vitest'
import { scheduleBusinessHours } from '#common/calendar/scheduleBusinessHours.ts'

/** "1 06:30-15:30": Monday, in the time zone of whoever looks. */
function hoursOf(schedule: Parameters<typeof scheduleBusinessHours>[0], timeZone: string) {
  const { businessHours, start, end } = scheduleBusinessHours(schedule, '2025-01-15', 1, timeZone)
  const pieces =
    businessHours && businessHours.map(piece => `${piece.daysOfWeek[0]} ${piece.startTime}-${piece.endTime}`)
  return [pieces && pieces.join(', '), start, end]
}

/**
 * In January Tehran is two and a half hours ahead of Berlin, so 09:00 to 18:00 shows as 06:30 to
 * 15:30.
 */
const tehran = { timezone: 'Asia/Tehran', timezone_source: 'workspace' }

// The week runs from Monday 13 to Sunday 19 January. The night begun on Sunday the 12th gives
// Monday its first piece, and the last night is cut at midnight.
test.each<[string, Parameters<typeof hoursOf>, unknown[]]>([
  [
    'the hours of another zone',
    [tehran, 'Europe/Berlin'],
    ['1 06:30-15:30, 2 06:30-15:30, 3 06:30-15:30, 4 06:30-15:30, 5 06:30-15:30', '06:30', '15:30'],
  ],
  [
    'nights that begin on one day and end on the next',
    [{ ...tehran, timezone: 'UTC', work_days: ['Mon', 'Sun'], start_time: '22:00', end_time: '06:00' }, 'UTC'],
    ['1 00:00-06:00, 1 22:00-24:00, 2 00:00-06:00, 0 22:00-24:00', '00:00', '24:00'],
  ],
  ['no hours where nobody works', [{ work_days: [] }, 'UTC'], [false, '00:00', '24:00']],
  ['usual hours without a schedule', [null, 'UTC'], [false, '08:00', '19:00']],
  [
    'usual hours for a zone that there is not',
    [{ ...tehran, timezone: 'Middle/Earth' }, 'UTC'],
    [false, '08:00', '19:00'],
  ],
])('a calendar shows %s', (_, given, hours) => {
  expect(hoursOf(...given)).toEqual(hours)
})
