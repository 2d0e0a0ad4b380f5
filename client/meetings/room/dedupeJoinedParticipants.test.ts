import { expect, test } from 'vitest'
import { dedupeJoinedParticipants } from '#client/meetings/room/dedupeJoinedParticipants.ts'
import type { RecordOf } from '#common/core/records.ts'

test('everybody who was there is named once, also a guest who came twice', () => {
  const people = [
    { id: '1', user_email: 'ada@example.com', user_name: 'Ada', joined_at: '2030-01-01T10:00:00Z' },
    { id: '2', user_email: 'guest-1', user_name: 'Robin', joined_at: '2030-01-01T10:05:00Z' },
    { id: '3', user_email: 'guest-2', user_name: 'robin ', joined_at: '2030-01-01T10:01:00Z' },
    { id: '4', user_email: 'ada@example.com', user_name: 'Ada', joined_at: '2030-01-01T10:30:00Z' },
    { id: '5', user_email: 'bea@example.com', user_name: 'Bea', joined_at: null },
  ] as RecordOf<'CallParticipant'>[]
  expect(dedupeJoinedParticipants(people).map(({ id }) => id)).toEqual(['4', '2'])
})
