import { expect, test } from 'vitest'
import { countClips, clipFolderLabel, clipsInFolderTree, flattenFolderTree, folderPath } from '#common/clips/folders.ts'

const folder = (id: string, parent_folder_id: string | null = null) => ({ id, name: id, parent_folder_id })
const folders = [
  folder('b'),
  folder('below lost', 'lost'),
  folder('lost', 'deleted'),
  folder('a2', 'a'),
  folder('a1', 'a'),
  folder('a'),
  folder('one', 'other'),
  folder('other', 'one'),
]

test('each folder shows once, also when it lies in itself or in one that is gone', () => {
  expect(flattenFolderTree(folders, 'en').map(({ folder, depth }) => `${depth} ${folder.id}`)).toEqual([
    '0 a',
    '1 a1',
    '1 a2',
    '0 b',
    '0 lost',
    '1 below lost',
    '0 one',
    '1 other',
  ])
  expect(folderPath(folders, 'a1').map(({ id }) => id)).toEqual(['a', 'a1'])
  expect(folderPath(folders, 'one')).toHaveLength(2)
})

test('a folder counts the clips of those below it, and nothing is in no folder', () => {
  const clips = [{ folder_id: 'a' }, { folder_id: 'a2' }, { folder_id: 'b' }, {}]
  expect(clipsInFolderTree(clips, 'a', folders)).toHaveLength(2)
  expect(clipsInFolderTree(clips, 'one', folders)).toEqual([])
  expect(Object.fromEntries(countClips(clips, flattenFolderTree(folders, 'en')))).toEqual({ a: 2, a2: 1, b: 1 })
  expect(clipsInFolderTree(clips, '', folders)).toEqual([])
  expect(clipFolderLabel({ name: ' Training ' }, 1, 'en')).toBe('Training · 1 clip')
  expect(clipFolderLabel({ name: '' }, 12, 'fa')).toBe('پوشهٔ کلیپ · ۱۲ کلیپ')
})

test('a very deep folder tree ends no walk', () => {
  const deep = Array.from({ length: 20_000 }, (_, at) => folder(`${at}`, at ? `${at - 1}` : null))
  expect(flattenFolderTree(deep, 'en')).toHaveLength(20_000)
  expect(folderPath(deep, '19999')).toHaveLength(20_000)
})
