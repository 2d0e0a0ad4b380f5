import { afterEach, expect, test } from 'vitest'
import {
  loadAcrossWorkspaces,
  readWorkspaceSelection,
  saveWorkspaceSelection,
  toggleWorkspaceSelection,
} from '#client/admin/platformWorkspaceScope.ts'

const offered = ['a', 'b', 'c'].map(id => ({ id, name: id.toUpperCase() }))
const key = 'ririda:clips:workspace-selection:ada@example.com'

afterEach(() => localStorage.clear())

test.each([
  ['["b","a","b"]', true, ['b', 'a']],
  ['["gone"]', true, ['a', 'b', 'c']],
  ['[]', false, ['a']],
  ['{broken', true, ['a', 'b', 'c']],
])('of the stored choice %s a screen shows what there still is', (stored, defaultToAll, ids) => {
  localStorage.setItem(key, stored)
  expect(readWorkspaceSelection('clips', offered, ' Ada@Example.com ', { defaultToAll })).toEqual(ids)
})

test('a choice belongs to one screen and one person, and never ends up empty by itself', () => {
  expect(saveWorkspaceSelection('clips', ['b', ' b', ''], 'ada@example.com')).toEqual(['b'])
  expect(readWorkspaceSelection('clips', offered, 'ada@example.com')).toEqual(['b'])
  expect(readWorkspaceSelection('files', offered, 'ada@example.com')).toEqual(['a', 'b', 'c'])
  expect(readWorkspaceSelection('clips', offered, 'bea@example.com')).toEqual(['a', 'b', 'c'])
  expect(toggleWorkspaceSelection(['b'], 'b')).toEqual(['b'])
  expect(toggleWorkspaceSelection(['b'], 'b', { allowEmpty: true })).toEqual([])
  expect(toggleWorkspaceSelection(['b'], 'a')).toEqual(['b', 'a'])
})

test('what lies in several workspaces says where, and one that fails takes nothing from the others', async () => {
  const load = async ({ id }: { id: string }) => {
    if (id === 'b') throw new Error('closed')
    return [{ id: 1 }, { id: 2, workspace_id: 'home' }]
  }
  expect(await loadAcrossWorkspaces(offered.slice(0, 2), load)).toEqual([
    { id: 1, workspace_id: 'a', _workspace_name: 'A' },
    { id: 2, workspace_id: 'home', _workspace_name: 'A' },
  ])
  await expect(loadAcrossWorkspaces(offered, load, { ignoreErrors: false })).rejects.toThrow('closed')
})
