import { setTimeout as pause } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'

test('whoever asks for much keeps nobody else waiting, and nothing more goes on at once than may', async () => {
  const inLine = fewOfEach(3)
  const [begun, ends]: [string[], (() => void)[]] = [[], []]
  const ask = (person: string) =>
    inLine(person, () => {
      begun.push(person)
      return new Promise<void>(resolve => ends.push(resolve))
    })
  const all = ['ada', 'ada', 'ada', 'ada', 'bea', 'gil'].map(ask)
  await expect.poll(() => begun).toEqual(['ada', 'ada', 'bea'])
  for (let at = 0; at < all.length; at++) {
    await expect.poll(() => ends.length).toBeGreaterThan(at)
    ends[at]!()
  }
  await Promise.all(all)
  expect(begun.slice(3).toSorted()).toEqual(['ada', 'ada', 'gil'])
})

test('whose work has taken the least time lately comes next, also if that still goes on', async () => {
  const inLine = fewOfEach(2)
  const begun: string[] = []
  const ask = (person: string, ms: number) =>
    inLine(person, async () => {
      begun.push(person)
      await pause(ms)
    })
  await ask('eve', 250)
  await ask('ada', 20)
  const long = ask('gil', 500)
  await pause(300)
  await Promise.all([ask('bea', 10), ...['gil', 'eve', 'ada', 'dan'].map(person => ask(person, 5)), long])
  expect(begun).toEqual(['eve', 'ada', 'gil', 'bea', 'dan', 'ada', 'eve', 'gil'])
})
