import { expect, test } from 'vitest'
import { shareLetters } from '#server/core/database/shareLetters.ts'

test('whoever opens a long list now and then never waits, however long others have read such lists without end', () => {
  const read = shareLetters()
  const [ada, eve]: Record<number, number>[] = [{}, {}]
  for (let second = 0; second < 300; second++) {
    for (let again = 0; again < 4; again++) eve![second] = read('eve', 10_000_000, second * 1000)
    if (second % 15 === 0) ada![second] = read('ada', 3_000_000, second * 1000)
  }
  expect(Math.max(...Object.values(ada!))).toBe(0)
  expect(eve![299]).toBe(3000)
})
