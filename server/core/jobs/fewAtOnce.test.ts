import { setTimeout as pause } from 'node:timers/promises'
import { expect, onTestFinished, test, vi } from 'vitest'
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

test('whoever is quick comes in at once while a few others take long, and no group has all places', async () => {
  let now = 0
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  onTestFinished(() => void vi.restoreAllMocks())
  const inLine = fewOfEach(6, 3, { kept: 4, mostOfGroup: 3 })
  const begun = new Map<string, () => void>()
  const ask = (names: string[], group?: string) => {
    for (const name of names)
      void inLine(name.split(' ')[0]!, () => new Promise<void>(resolve => begun.set(name, resolve)), group)
    return pause(0)
  }
  await ask(['eve 1', 'eve 2', 'eve 3', 'mal 1', 'mal 2', 'ada 1'])
  expect([...begun.keys()]).toEqual(['eve 1', 'eve 2', 'mal 1', 'ada 1'])

  // From now on these three are known for what takes long.
  now = 20_000
  for (const end of begun.values()) end()
  begun.clear()
  await ask(['eve 4', 'mal 3', 'ada 2'])
  expect(begun.size).toBe(2)
  await ask(['bea', 'dan', 'gil', 'una'], 'office')
  await ask(['rio'])
  expect([...begun.keys()].slice(2)).toEqual(['bea', 'dan', 'gil', 'rio'])
})

test('whoever has nothing else going on waits for nobody while places are free, also if somebody else comes in first', async () => {
  let now = 0
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  onTestFinished(() => void vi.restoreAllMocks())
  const inLine = fewOfEach(6, 3, { kept: 4 })
  const ends = new Map<string, () => void>()
  const ask = (...names: string[]) => {
    for (const name of names)
      void inLine(name.split(' ')[0]!, () => new Promise<void>(resolve => ends.set(name, resolve)))
    return pause(0)
  }
  await ask('ada 1', 'ada 2')
  now = 500
  ends.get('ada 1')!()
  ends.get('ada 2')!()
  await pause(0)
  // Ada has had some time already, and Eve none.
  await ask('eve 1', 'eve 2', 'eve 3', 'ada 3', 'ada 4')
  expect([...ends.keys()].slice(2)).toEqual(['eve 1', 'eve 2', 'ada 3'])
  ends.get('eve 1')!()
  await pause(0)
  ends.get('ada 3')!()
  await pause(0)
  expect([...ends.keys()].slice(5)).toEqual(['eve 3', 'ada 4'])
})

test('whoever is known to be quick waits for one of those who are new and take long, not for all', async () => {
  let now = 0
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  onTestFinished(() => void vi.restoreAllMocks())
  const inLine = fewOfEach(2, 1)
  const ends = new Map<string, () => void>()
  const ask = (...names: string[]) => {
    for (const name of names) void inLine(name, () => new Promise<void>(resolve => ends.set(name, resolve)))
    return pause(0)
  }
  const end = (name: string) => {
    ends.get(name)!()
    ends.delete(name)
    return pause(0)
  }
  await ask('ada')
  now = 200
  await end('ada')
  // An hour later, in which nobody came.
  now = 3_600_000
  await ask('eve', 'mal', 'gil', 'una', 'ada')
  now += 13_000
  await end('eve')
  expect([...ends.keys()]).toEqual(['mal', 'ada'])
  now += 200
  await end('ada')
  await ask('ada')
  expect([...ends.keys()]).toEqual(['mal', 'gil'])
  now += 2000
  await end('mal')
  expect([...ends.keys()]).toEqual(['gil', 'ada'])
})
