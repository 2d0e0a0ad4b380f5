import { expect, test } from 'vitest'
import { meetingRowStatus } from '#client/meetings/list/meetingRowStatus.ts'

const now = Date.parse('2030-01-10T10:00:00.000Z')

test.for([
  [91, 'scheduled'],
  [90, 'soon', 90],
  [6, 'soon', 6],
  [5, 'soon'],
  [-10, 'soon'],
  [-11, 'scheduled'],
] as const)('a meeting that begins in %i minutes is %s', ([minutes, tone, left]) => {
  const start_at = new Date(now + minutes * 60_000).toISOString()
  expect(meetingRowStatus({ start_at }, false, now)).toEqual({ tone, ...(left && { minutes: left }) })
  expect(meetingRowStatus({ start_at }, true, now).tone).toBe('live')
})
