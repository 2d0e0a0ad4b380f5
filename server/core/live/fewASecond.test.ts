/*
 * Holds the clock still to count how many of 400 messages each connection gets through.
 */
import { expect, test, vi } from 'vitest'
import { fewASecond } from '#server/core/live/fewASecond.ts'

test('one connection can greet a whole call within a second, and one person with a hundred of them says not much more', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(5000)
  const hear = (person: string) => {
    const isHeard = fewASecond(person)
    return Array.from({ length: 400 }, isHeard).filter(Boolean).length
  }
  // The first connection passes 300 but uses up 400 of the shared 600, so the second passes 200
  // and the rest none.
  expect(Array.from({ length: 100 }, () => hear('ada')).reduce((sum, heard) => sum + heard)).toBe(500)
  expect(hear('bea')).toBe(300)
  now.mockReturnValue(6000)
  expect(hear('ada')).toBe(300)
})
