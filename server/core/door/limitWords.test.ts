import { expect, test } from 'vitest'
import { limitWords } from '#server/core/door/limitWords.ts'

test('whoever has written too much goes on tomorrow, and nobody else waits', () => {
  let now = 0
  const { count } = limitWords({ most: 100, now: () => now })
  const [ada, bea] = [{ account: 'ada' }, { account: 'bea' }]
  count(ada, 60)
  expect(() => count(ada, 60)).toThrow('too much for one day')
  count(ada, 40)
  count(bea, 60)
  now = 86_400_000
  count(ada, 60)
})

test('however many accounts somebody has, most of what is free stays for others', () => {
  const GB = 2 ** 30
  let free = 3 * GB
  const { count, note } = limitWords({ findFree: () => free })
  const write = (writer: object) => {
    try {
      for (let time = 0; time < 1000; time++) {
        count(writer, 2 ** 20)
        note(writer, 2 ** 20) // each version is kept
        free -= 2 * 2 ** 20
      }
    } catch {}
  }
  for (let number = 0; number < 50; number++) write({ account: `eve ${number}`, network: '6.6.6.6' })
  expect(free).toBeGreaterThan(2 * GB)
  count({ account: 'ada', network: '1.1.1.1' }, 50 * 2 ** 20)
})

test('on a full disk an office in which somebody has sent a large file reads that there is no room, and else goes on tomorrow', () => {
  const MB = 2 ** 20
  let free = 8000 * MB
  const { count } = limitWords({ findFree: () => free })
  const network = '1.1.1.1'
  count({ network }, 1000 * MB)
  free = 3000 * MB
  expect(() => count({ account: 'ada', network }, 1)).toThrow('too much for one day')
  free = 50 * MB
  expect(() => count({ account: 'ada', network }, 1)).toThrow('no room left')
  count({ account: 'una', network: '2.2.2.2' }, 1)
})
