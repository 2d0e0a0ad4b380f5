import { expect, test } from 'vitest'
import { fitColumns, fitTags } from '#client/tasks/rows/fitColumns.ts'
import { DEFAULT_VISIBLE_TASK_FIELDS } from '#common/tasks/viewPreferences.ts'

test.each([
  [1100, 'name updated assignee due priority status comments files'],
  [900, 'name updated assignee due priority comments files'],
  [720, 'name updated assignee due priority'],
  [600, 'name assignee due priority'],
  [300, 'name assignee due'],
])('in %i pixels a list shows %s', (width, shown) => {
  expect(fitColumns(DEFAULT_VISIBLE_TASK_FIELDS, width).join(' ')).toBe(shown)
})

test('columns keep the order that somebody has given them', () => {
  expect(fitColumns(['name', 'custom:size', 'tags', 'custom:colour', 'due'], 620)).toEqual([
    'name',
    'custom:size',
    'tags',
    'due',
  ])
})

test.each([
  ['Short', 400, ['press', 'print', 'event', 'later']],
  ['Short', 200, ['press', 'print']],
  ['A name that needs all the room there is, and more', 200, ['press']],
  ['A name that needs all the room there is, and more', 120, []],
])('beside “%s” in %i pixels stand the tags %j', (title, width, shown) => {
  expect(fitTags(['press', 'print', 'event', 'later', 'fifth'], title, width)).toEqual(shown)
})
