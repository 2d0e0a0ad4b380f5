import { expect, test, vi } from 'vitest'
import { proposeDates } from '#client/sprints/space/proposeDates.ts'
import type { RecordOf } from '#common/core/records.ts'
import { normalizeConfig } from '#common/sprints/scrumRules.ts'

test.for([
  ['a running sprint is followed by the next one', 'active', undefined, '2030-03-18'],
  ['after one that was closed early, the next begins today', 'finished', '2030-03-08T10:00:00Z', '2030-03-08'],
  ['after one that was closed on its last day, tomorrow', 'finished', '2030-03-17T10:00:00Z', '2030-03-18'],
  ['one that was called off takes no days', 'cancelled', '2030-03-08T10:00:00Z', '2030-03-08'],
] as const)('%s', ([, status, finished_at, expected]) => {
  vi.useFakeTimers({ now: new Date(finished_at ?? '2030-03-08T10:00:00Z'), toFake: ['Date'] })
  const sprint = { start_date: '2030-03-04', end_date: '2030-03-17', status, finished_at } as RecordOf<'Sprint'>
  expect(proposeDates([sprint], normalizeConfig()).start_date).toBe(expected)
  vi.useRealTimers()
})
