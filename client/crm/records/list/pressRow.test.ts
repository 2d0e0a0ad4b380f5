import { expect, test } from 'vitest'
import { pressRow } from '#client/crm/records/list/pressRow.ts'

const shown = ['a', 'b', 'c', 'd', 'e'].map(id => ({ id }))
const [a, b, , d] = shown as [{ id: string }, { id: string }, { id: string }, { id: string }]

test.for<[string, selected: (typeof a)[], press: object, expected: string]>([
  ['one row', [a], { row: d, isChosen: true }, 'ad'],
  ['all until a row below', [b], { row: d, isChosen: true, from: 'b' }, 'bcd'],
  ['all until a row above, and no more than fit', [d], { row: a, isChosen: true, from: 'd' }, 'abc'],
  ['fewer again', shown.slice(0, 3), { row: b, isChosen: false, from: 'a' }, 'c'],
  ['a row alone, where the one before is gone', [], { row: b, isChosen: true, from: 'gone' }, 'b'],
])('somebody chooses %s', ([, selected, press, expected]) => {
  const chosen = pressRow(selected, shown, press as Parameters<typeof pressRow<typeof a>>[2], 3)
  expect(chosen.map(({ id }) => id).join('')).toBe(expected)
})
