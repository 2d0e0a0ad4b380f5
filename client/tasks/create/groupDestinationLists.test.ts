import { expect, test } from 'vitest'
import { groupDestinationLists, searchListGroups, withRecentList } from '#client/tasks/create/groupDestinationLists.ts'
import type { RecordOf } from '#common/core/records.ts'

const space = (id: string, more: Partial<RecordOf<'Space'>> = {}) => ({ id, name: id, ...more }) as RecordOf<'Space'>
const list = (id: string, space_id: string, more: Partial<RecordOf<'List'>> = {}) =>
  ({ id, name: id, space_id, ...more }) as RecordOf<'List'>

const groups = groupDestinationLists({
  spaces: [
    space('Work', { sidebar_order: 2 }),
    space('Home', { sidebar_order: 1 }),
    space('Old', { is_archived: true }),
  ],
  folders: [{ id: 'drawer', name: 'Drawer', space_id: 'Home', is_archived: true } as RecordOf<'Folder'>],
  lists: [
    list('Plans', 'Work'),
    list('Answers', 'Work', { list_type: 'form' }),
    list('Past', 'Work', { is_archived: true }),
    list('Letters', 'Home', { folder_id: 'drawer' }),
    list('Dust', 'Old'),
    list('Shared', 'elsewhere'),
    list('İzmir', 'elsewhere'),
  ],
})
const namesOf = (query: string) =>
  searchListGroups(groups, query).map(({ space, lists }) => [space?.name, ...lists.map(({ name }) => name)])

test.each([
  ['', [['Home'], ['Work', 'Plans'], [undefined, 'İzmir', 'Shared']]],
  ['izmir', [[undefined, 'İzmir']]],
  [' WORK ', [['Work', 'Plans']]],
  [
    'a',
    [
      ['Work', 'Plans'],
      [undefined, 'Shared'],
    ],
  ],
  ['letters', []],
])('whoever looks for "%s" finds the lists that can take a task, by their spaces', (query, found) =>
  expect(namesOf(query)).toEqual(found),
)

test.each([
  ['B', ['B', 'A', 'C', 'D', 'E']],
  ['F', ['F', 'A', 'B', 'C', 'D']],
])('the list chosen last, %s, stands first among five', (id, recent) =>
  expect(withRecentList(['A', 'B', 'C', 'D', 'E'], id)).toEqual(recent),
)
