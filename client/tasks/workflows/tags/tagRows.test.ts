import { expect, test } from 'vitest'
import { newTag, removedTags, validateTags } from '#client/tasks/workflows/tags/tagRows.ts'

test.each([
  [
    ['Wood', ' Very  urgent '],
    ['Wood', 'Very urgent'],
  ],
  [['Wood', 'wood'], undefined],
  [['Wood', ' '], undefined],
  [['x'.repeat(65)], undefined],
])('%j are stored as %j', (names, stored) => {
  expect(validateTags(names.map(newTag))?.map(({ name }) => name)).toEqual(stored)
})

test('a tag that was renamed, or made anew, is not gone', () => {
  const [wood, steel, glue] = ['Wood', 'Steel', 'Glue'].map(newTag)
  expect(removedTags([wood!, steel!, glue!], [{ ...wood!, name: 'Oak' }, newTag('steel')])).toEqual([glue])
})
