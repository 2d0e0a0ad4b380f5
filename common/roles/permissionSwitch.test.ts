import { expect, test } from 'vitest'
import { readSwitch, setSwitch, type SwitchState } from '#common/roles/permissionSwitch.ts'

const deleteItems = { key: 'delete_items', supportsOnlyIfCreated: true }
const off = { isOn: false, isFixed: false, isOnlyOwn: false }
const on = { ...off, isOn: true }

test.for<[string, { preset?: string; permissions: string[] | Record<string, boolean> }, string, SwitchState]>([
  ['a role without it', { permissions: [] }, 'manage_tags', off],
  ['a role with it, by another name', { permissions: ['tags.manage'] }, 'manage_tags', on],
  [
    'one that manages people, and so all else',
    { permissions: ['members.manage'] },
    'manage_tags',
    { ...on, isFixed: true },
  ],
  ['administrators', { preset: 'admin', permissions: ['*'] }, 'exporting', { ...on, isFixed: true }],
  ['members edit tasks unless a role says no', { permissions: [] }, 'tasks.edit', on],
  ['a role that says no', { permissions: { 'tasks.edit': false } }, 'tasks.edit', off],
  ['guests edit none by themselves', { preset: 'guest', permissions: [] }, 'tasks.edit', off],
  [
    'guests never use the CRM',
    { preset: 'guest', permissions: ['crm.access'] },
    'crm.access',
    { ...off, isFixed: true },
  ],
  ['everybody deletes what is their own', { permissions: [] }, 'delete_items', { ...on, isOnlyOwn: true }],
  ['a role that takes even that', { permissions: { 'tasks.delete': false } }, 'delete_items', off],
])('a switch shows what holds: %s', ([, role, key, expected]) => {
  expect(readSwitch(role, { key, supportsOnlyIfCreated: key === 'delete_items' })).toEqual(expected)
})

test.for([true, false, 'own'] as const)('deleting set to %s is read as that, whatever was before', to => {
  const before: (string[] | Record<string, boolean>)[] = [{}, { 'tasks.delete': false }, ['delete_items']]
  for (const permissions of before) {
    const { isOn, isOnlyOwn } = readSwitch({ permissions: setSwitch(permissions, deleteItems, to) }, deleteItems)
    expect(isOnlyOwn ? 'own' : isOn).toBe(to)
  }
})
