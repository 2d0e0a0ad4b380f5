import { expect, test } from 'vitest'
import { findMeetingByCode } from '#client/meetings/findMeetingByCode.ts'
import type { RecordOf } from '#common/core/records.ts'

const now = '2030-01-10T10:00:00.000Z'
const series = { meeting_code: 'abc-defg-hij', public_guest_token: 'secret1' }
const meetings = [
  { id: 'past', start_at: '2030-01-03T09:00:00.000Z', end_at: '2030-01-03T09:30:00.000Z', ...series },
  { id: 'later', start_at: '2030-01-24T09:00:00.000Z', end_at: '2030-01-24T09:30:00.000Z', ...series },
  { id: 'next', start_at: '2030-01-17T09:00:00.000Z', end_at: '2030-01-17T09:30:00.000Z', ...series },
  { id: 'other', meeting_code: 'xyz-xyzx-xyz' },
] as RecordOf<'Meeting'>[]
const find = (typed: string, live = '') => findMeetingByCode(meetings, typed, id => id === live, Date.parse(now))?.id

test.for([
  ['abc-defg-hij', 'next'],
  [' ABCDEFGHIJ ', 'next'],
  ['https://meet.example.com/m/abc-defg-hij?from=mail', 'next'],
  ['https://example.com/Meet?meeting=other&details=0', 'other'],
  ['https://example.com/join/SECRET1', 'next'],
  ['meet', undefined],
  ['abc', undefined],
  ['', undefined],
])('%s leads to the meeting that is meant, or to none', ([typed, id]) => expect(find(typed!)).toBe(id))

test('of a series it is the meeting that people are in, or else the one that runs', () => {
  expect(find('abc-defg-hij', 'later')).toBe('later')
  const running = { ...meetings[0]!, id: 'running', start_at: now, end_at: '2030-01-10T10:30:00.000Z' }
  expect(findMeetingByCode([...meetings, running], 'abc-defg-hij', () => false, Date.parse(now))?.id).toBe('running')
})
