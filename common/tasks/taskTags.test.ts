import { expect, test } from 'vitest'
import {
  findTagByName,
  normalizeTaskTags,
  removeTagName,
  renameTagName,
  toggleTagName,
  uniqueTagNames,
  upsertTagRecord,
} from '#common/tasks/taskTags.ts'

test('names that differ in capitals or blanks are one tag', () => {
  expect(uniqueTagNames([' Design ', { name: 'DESIGN' }, 'de  sign', { value: 'News' }, null, ''])).toEqual([
    'Design',
    'de sign',
    'News',
  ])
  const names = ['Design', 'News', 'Web']
  expect(renameTagName(names, 'design', 'web')).toEqual(['web', 'News'])
  expect(removeTagName(names, ' NEWS')).toEqual(['Design', 'Web'])
  expect(toggleTagName(toggleTagName(names, 'Print'), 'print')).toEqual(names)
})

test('a new tag replaces the one with its id in place, and one of its name at the end', () => {
  const tags = normalizeTaskTags([
    { id: '1', name: 'Design', hex_color: '#ABC' },
    { name: 'design' },
    { id: '2', name: 'News', color: null },
  ])
  expect(tags).toEqual([
    { id: '1', name: 'Design', color: '#aabbcc' },
    { id: '2', name: 'News', color: null },
  ])
  expect(upsertTagRecord(tags, { id: '1', name: 'Print' }).map(({ name }) => name)).toEqual(['Print', 'News'])
  expect(upsertTagRecord(tags, { id: '3', name: 'DESIGN' }).map(({ id }) => id)).toEqual(['2', '3'])
  expect(findTagByName(tags, 'NEWS ')?.id).toBe('2')
})
