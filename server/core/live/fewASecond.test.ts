import { expect, test, vi } from 'vitest'
import { fewASecond } from '#server/core/live/fewASecond.ts'

test('one connection is heard fifty times a second, and one person with a thousand of them not much more', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(5000)
  const hear = (person: string) => {
    const isHeard = fewASecond(person)
    return Array.from({ length: 60 }, isHeard).filter(Boolean).length
  }
  expect(Array.from({ length: 1000 }, () => hear('ada')).reduce((sum, heard) => sum + heard)).toBe(500)
  expect(hear('bea')).toBe(50)
  now.mockReturnValue(6000)
  expect(hear('ada')).toBe(50)
})
