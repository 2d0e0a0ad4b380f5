import { expect, test } from 'vitest'
import { inTurn } from '#server/core/jobs/inTurn.ts'

test('a run that fails tells those who wait for it, and holds up no other', async () => {
  const runs: number[] = []
  const work = inTurn(async () => {
    if (runs.push(runs.length) === 1) throw new Error('Not yet')
  })
  const waiting = [work(), work()]
  await expect(waiting[0]).rejects.toThrow('Not yet')
  await expect(waiting[1]).rejects.toThrow('Not yet')
  await work()
  expect(runs).toEqual([0, 1])
})
