import { expect, test } from 'vitest'
import { setWithLimit } from '#common/core/setWithLimit.ts'

test('what was set last stays, and the oldest goes', () => {
  const kept = new Map([
    ['a', 1],
    ['b', 2],
    ['c', 3],
  ])
  setWithLimit(kept, 'a', 4, 3)
  expect([...kept]).toEqual([
    ['b', 2],
    ['c', 3],
    ['a', 4],
  ])
  setWithLimit(kept, 'd', 5, 2)
  expect([...kept.keys()]).toEqual(['a', 'd'])

  const seen = new Set(['a', 'b'])
  setWithLimit(seen, 'c', undefined, 2)
  expect([...seen]).toEqual(['b', 'c'])
})
