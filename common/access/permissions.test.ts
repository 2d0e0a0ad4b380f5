import { expect, test } from 'vitest'
import { PERMISSION_CATALOGUE } from '#common/access/permissionCatalogue.ts'
import { canonicalPermissionKeys, listGrantedPermissions, normalizePermissions } from '#common/access/permissions.ts'
import { ROLE_TEMPLATES, roleTemplateIdForName } from '#common/access/roleTemplates.ts'

test.for<[string, unknown, Record<string, boolean>]>([
  ['a star in a list leaves nothing beside it', ['tasks.edit', '*'], { '*': true }],
  ['a star in a map is a key like others', { '*': false, ' git ': 1 }, { '*': false, git: true }],
  ['one old key may stand for several', ['task.write'], { 'tasks.create': true, 'tasks.edit': true }],
  [
    'a later entry takes back what an old key gave',
    { 'task.write': true, 'tasks.edit': false },
    { 'tasks.create': true, 'tasks.edit': false },
  ],
  ['empty keys are dropped', ['', null, ' '], {}],
  ['anything else grants nothing', 'tasks.edit', {}],
])('%s', ([, stored, expected]) => {
  expect(normalizePermissions(stored)).toEqual(expected)
})

test('permissions are stored as their sorted keys, or as a star alone', () => {
  expect(listGrantedPermissions({ 'tasks.edit': true, git: true, 'tasks.view': false })).toEqual(['git', 'tasks.edit'])
  expect(listGrantedPermissions({ '*': true, git: true })).toEqual(['*'])
})

test('the switches offer only keys that the rules read, each once, and all that the templates give', () => {
  const offered = PERMISSION_CATALOGUE.flatMap(({ items }) => items.map(({ key }) => key))
  expect(offered.flatMap(canonicalPermissionKeys)).toEqual(offered)
  expect(new Set(offered).size).toBe(offered.length)
  const given = ROLE_TEMPLATES.flatMap(({ permissions }) => permissions).filter(key => key !== '*')
  expect(given.filter(key => !offered.includes(key))).toEqual([])
})

test('a role is like the template that its name tells of', () => {
  const names = ['Project owner', 'Team lead', 'Guest user', 'Members', 'Intern', '']
  expect(names.map(roleTemplateIdForName)).toEqual(['admin', 'custom', 'guest', 'user', 'custom', 'custom'])
})
