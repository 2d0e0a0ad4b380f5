import { expect, test } from 'vitest'
import { arrangePlaces, type Places } from '#client/spaces/shared/arrangePlaces.ts'

const place = (id: string, rest: object = {}) => ({ id, name: id, ...rest }) as never

test('everything lies where people have put it, and what is archived goes and comes back with all that lies in it', () => {
  const places: Places = {
    spaces: [place('Zoo'), place('Old', { is_archived: true }), place('Art', { sidebar_order: 2 }), place('New')],
    folders: [
      place('Plans', { space_id: 'Art' }),
      place('Attic', { space_id: 'Art', is_archived: true }),
      place('Elsewhere', { space_id: 'hidden' }),
    ],
    lists: [
      place('b', { space_id: 'Art', folder_id: 'Plans' }),
      place('a', { space_id: 'Art', folder_id: 'Plans' }),
      place('in the attic', { space_id: 'Art', folder_id: 'Attic' }),
      place('gone', { space_id: 'Art', is_archived: true }),
      place('in an archived space', { space_id: 'Old' }),
      place('shared', { space_id: 'hidden', folder_id: 'Elsewhere' }),
    ],
  }
  const { spaces, shared } = arrangePlaces(places)
  const names = (lists: { id: string }[]) => lists.map(({ id }) => id).join(', ')
  expect(
    spaces.map(({ space, folders, lists }) =>
      [space.id, ...folders.map(each => `${each.folder.id}: ${names(each.lists)}`), names(lists)].join(' | '),
    ),
  ).toEqual(['Art | Plans: a, b | ', 'New | ', 'Zoo | '])
  expect(names(shared)).toBe('shared')

  const folders = places.folders.map(folder => ({ ...folder, is_archived: false }))
  const [art] = arrangePlaces({ ...places, folders }).spaces
  expect(art!.folders.map(({ folder, lists }) => `${folder.id}: ${names(lists)}`)).toContain('Attic: in the attic')
})
