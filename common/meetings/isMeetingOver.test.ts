import { expect, test } from 'vitest'
import { isMeetingClosed, isMeetingOver } from '#common/meetings/isMeetingOver.ts'

const start_at = '2026-03-02T10:00:00.000Z'
const end_at = '2026-03-02T11:00:00.000Z'
const series = { start_at, end_at, series_id: 's', series_end_at: '2026-03-09T11:00:00.000Z' }

test.for([
  ['goes on until its end', { start_at, end_at }, '10:59', false],
  ['is over then', { start_at, end_at }, '11:00', true],
  ['takes half an hour if nobody has said how long', { start_at }, '10:30', true],
  [
    'is over once it was ended for everybody',
    { start_at, end_at, closed_at: '2026-03-02T10:20:00.000Z' },
    '10:20',
    true,
  ],
  [
    'takes place although somebody has tried it out',
    { start_at, end_at, closed_at: '2026-03-02T09:50:00.000Z' },
    '10:20',
    false,
  ],
  ['goes on with its series', series, '12:00', false],
  [
    'goes on in a series without an end',
    { ...series, recurrence: { endType: 'never' }, series_end_at: null },
    '12:00',
    false,
  ],
  ['without a time is never over', { create_mode: 'LINK' }, '12:00', false],
] as const)('a meeting %s', ([, meeting, time, expected]) =>
  expect(isMeetingOver(meeting, Date.parse(`2026-03-02T${time}Z`))).toBe(expected),
)

test.for([
  ['09:50', '09:55', true],
  ['09:50', '10:00', false],
  ['10:20', '10:30', true],
])('a meeting of ten that was ended for everybody at %s is closed at %s: %s', ([ended, time, expected]) => {
  const closed_at = `2026-03-02T${ended}:00.000Z`
  expect(isMeetingClosed({ start_at, end_at, closed_at }, Date.parse(`2026-03-02T${time}Z`))).toBe(expected)
})
