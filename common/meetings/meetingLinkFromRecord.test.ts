import { expect, test } from 'vitest'
import { meetingLinkFromRecord } from '#common/meetings/meetingLinkFromRecord.ts'

test.each([
  [{ meeting_code: ' Abc-Defg-hij', public_guest_token: 'x' }, '/m/abc-defg-hij'],
  [{ guest_url: 'https://meet.example.com/abc-defg-hij?x=1', meeting_url: '/m/no' }, '/m/abc-defg-hij'],
  [{ public_guest_token: 'Long Token', id: 'one' }, '/join/long%20token'],
  [{ id: 'one', meeting_url: 'https://example.com/room' }, '/Meet?meeting=one'],
  [{ meeting_url: 'https://example.com/room' }, 'https://example.com/room'],
  [{}, ''],
])('%j opens at "%s"', (meeting, link) => {
  expect(meetingLinkFromRecord(meeting)).toBe(link)
})
