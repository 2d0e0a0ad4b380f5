import { expect, test } from 'vitest'
import { limitWords } from '#server/core/door/limitWords.ts'

test('whoever has written too much goes on tomorrow, and nobody else waits', () => {
  let now = 0
  const count = limitWords(100, () => now)
  count('ada', 60)
  expect(() => count('ada', 60)).toThrow('too much for one day')
  count('ada', 40)
  count('bea', 60)
  now = 86_400_000
  count('ada', 60)
})
