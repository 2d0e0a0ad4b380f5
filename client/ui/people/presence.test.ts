import { expect, onTestFinished, test, vi } from 'vitest'
import { createPresenceReader, mergePresence, PRESENCE_STALE_MS, type PresenceMap } from '#client/ui/people/presence.ts'
import type { Absence } from '#common/attendance/leave/functions.ts'

test('of somebody who is in two workspaces, what was seen last holds, and the leave that one of them knows', () => {
  const [early, late] = ['2026-01-01T00:00:00Z', '2026-01-02T00:00:00Z']
  const one = { 'a@x.org': { isOnline: true, lastSeenAt: late }, 'b@x.org': { isOnline: false } }
  const other = { 'A@x.org': { isOnline: false, lastSeenAt: early }, 'b@x.org': { isOnline: true, lastSeenAt: early } }
  const merged = { 'a@x.org': one['a@x.org'], 'b@x.org': other['b@x.org'] }
  expect([mergePresence([one, other]), mergePresence([other, one])]).toEqual([merged, merged])
  const leave = { user_email: 'a@x.org' } as Absence
  const away = { 'a@x.org': { isOnline: true, lastSeenAt: late, leave } }
  for (const answers of [
    [one, away],
    [away, one],
  ])
    expect(mergePresence(answers)).toMatchObject(away)
})

test('a lost connection leaves people as they were for a minute, and then nobody is known to be here', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const read = vi.fn<(workspace: string, emails: string) => Promise<PresenceMap>>()
  read.mockResolvedValue({ 'a@x.org': { isOnline: true } })
  const reader = createPresenceReader(['studio'], ['a@x.org', 'b@x.org'], 60_000, read)
  const isOnline = () => reader.getSnapshot()['a@x.org']?.isOnline
  const stop = reader.subscribe(() => {})
  await vi.advanceTimersByTimeAsync(0)
  expect([read.mock.calls, isOnline()]).toEqual([[['studio', 'a@x.org,b@x.org']], true])

  read.mockRejectedValue(new Error('No connection'))
  await vi.advanceTimersByTimeAsync(60_000)
  expect([read.mock.calls.length, isOnline()]).toEqual([2, true])
  await vi.advanceTimersByTimeAsync(PRESENCE_STALE_MS)
  expect([read.mock.calls.length, isOnline()]).toEqual([3, false])
  await expect(reader.refresh()).rejects.toThrow('No connection')

  stop()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(read).toHaveBeenCalledTimes(4)
})
