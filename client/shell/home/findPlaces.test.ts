/*
 * Checks which branches of a small hierarchy findPlaces keeps, by name and by lists that hold a
 * matching task.
 */
import { expect, test } from 'vitest'
import { findPlaces } from '#client/shell/home/findPlaces.ts'

/**
 * The name doubles as the id, so the cases can refer to a list with a task by its name.
 */
const place = (name: string) => ({ id: name, name }) as never
const places = {
  spaces: [
    {
      space: place('Garden'),
      folders: [{ folder: place('Spring'), lists: [place('Seeds'), place('Tools')] }],
      lists: [place('Paths')],
    },
    { space: place('Kitchen'), folders: [], lists: [place('Recipes')] },
  ],
  shared: [place('Records')],
}

test.each([
  ['garden', [], ['Garden', 'Spring', 'Seeds', 'Tools', 'Paths']],
  ['spring', [], ['Garden', 'Spring', 'Seeds', 'Tools']],
  ['rec', [], ['Kitchen', 'Recipes', 'Records']],
  ['tulips', ['Seeds'], ['Garden', 'Spring', 'Seeds']],
  ['piano', [], []],
])('“%s”, which tasks of %j have, finds %j', (words, withTask, names) => {
  const { spaces, shared } = findPlaces(places, words, new Set(withTask))
  // Flattened from the top down, with folders before a space's own lists. That is why Paths stands
  // last for "garden", while "rec" brings Kitchen along because Recipes lies in it.
  const found = spaces.flatMap(({ space, folders, lists }) => [
    space,
    ...folders.flatMap(({ folder, lists }) => [folder, ...lists]),
    ...lists,
  ])
  expect([...found, ...shared].map(({ name }) => name)).toEqual(names)
})
