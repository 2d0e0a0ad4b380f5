import { expect, test } from 'vitest'
import { nameApart } from '#common/spaces/nameApart.ts'

test('lists of one name say where they lie, and no more than it takes', () => {
  const around = ['Timber', 'Optics', 'Web', 'App', 'iOS', 'Old iOS'].map(name => ({
    id: name,
    name: name.replace('Old ', ''),
  }))
  const list = (id: string, name: string, space_id: string, folder_id?: string) => ({ id, name, space_id, folder_id })
  const names = nameApart(
    [
      list('1', 'Ideas', 'Web'),
      list('2', 'Delivery', 'Web', 'Timber'),
      list('3', 'Delivery', 'Web', 'Optics'),
      list('4', 'Delivery', 'Web'),
      list('5', 'Bugs', 'App', 'iOS'),
      list('6', 'Bugs', 'Web', 'Old iOS'),
      list('7', 'Notes', 'App', 'iOS'),
      list('8', 'Notes', 'Web', 'Old iOS'),
      list('9', 'Notes', 'Web'),
      list('10', 'Notes', 'out of sight'),
    ],
    around,
  )
  expect([...names.values()]).toEqual([
    'Ideas',
    'Delivery · Timber',
    'Delivery · Optics',
    'Delivery · Web',
    'Bugs · App',
    'Bugs · Web',
    'Notes · iOS · App',
    'Notes · iOS · Web',
    'Notes · Web',
    'Notes',
  ])
})
