import { expect, test } from 'vitest'
import { isSame } from '#common/core/isSame.ts'

test.each<[unknown, unknown, boolean]>([
  [{ a: 1, b: [{ c: null }] }, { b: [{ c: null }], a: 1 }, true],
  [{ a: undefined }, {}, true],
  [{}, { a: undefined }, true],
  [{}, { a: null }, false],
  [[1], [1, 2], false],
  [[1, 2], [1], false],
  [[], {}, false],
  [null, {}, false],
  ['1', 1, false],
])('%j and %j', (one, other, same) => expect(isSame(one, other)).toBe(same))
