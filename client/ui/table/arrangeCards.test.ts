import { expect, test } from 'vitest'
import { arrangeCards, type Placing } from '#client/ui/table/arrangeCards.ts'

const cards = (ids: string) => ids.split('').map(id => ({ id }))
const put = (id: string, column: string, before: string | null, isSaving = false): Placing => ({
  card: cards(id)[0]!,
  column,
  before,
  isSaving,
})

// Placings apply in order, each to the result of the one before: from `abcd`, putting d before a
// gives `dabc`, and then c before d gives `cdab`. In the last case x is not found, so c goes back
// to index 2, where it was.
test.each<[string, string, Placing[], string]>([
  ['a card that is being saved shows only where it was dropped', 'abc', [put('b', 'done', null, true)], 'ac'],
  ['and there at once, at its place', 'abc', [put('x', 'todo', 'c', true)], 'abxc'],
  ['within a column it stays where it was put', 'abc', [put('a', 'todo', null)], 'bca'],
  ['later moves go by earlier ones', 'abcd', [put('d', 'todo', 'a'), put('c', 'todo', 'd')], 'cdab'],
  ['what somebody else has moved away since does not come back', 'abc', [put('x', 'todo', 'a')], 'abc'],
  ['what somebody else has moved here since shows here', 'abc', [put('b', 'done', null)], 'abc'],
  ['a card whose neighbour has gone stands where the order has it', 'abc', [put('c', 'todo', 'x')], 'abc'],
])('%s', (_, column, placings, shown) => {
  expect(
    arrangeCards('todo', cards(column), placings)
      .map(({ id }) => id)
      .join(''),
  ).toBe(shown)
})
