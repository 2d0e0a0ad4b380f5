import { expect, test } from 'vitest'
import { planNextTry } from '#server/crm/messaging/shared/senders.ts'

test('a message is tried again for an hour, after pauses that double', () => {
  const begun = Date.parse('2026-03-02T09:00:00.000Z')
  const tries: number[] = []
  let next = planNextTry(null, { now: begun, pauseMs: 0 })
  while (next) {
    const now = Date.parse(next.at)
    tries.push((now - begun) / 1000)
    next = planNextTry(next, { now, pauseMs: 0 })
  }
  expect(tries.slice(0, 7)).toEqual([10, 30, 70, 150, 310, 610, 910])
  expect(tries.slice(-2)).toEqual([3310, 3600])
})
