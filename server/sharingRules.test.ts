import { expect, test } from 'vitest'
import settings from '#server/admin/feature.ts'
import fields from '#server/fields/feature.ts'
import roles from '#server/roles/feature.ts'
import sharing from '#server/sharing/feature.ts'
import spaces from '#server/spaces/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([settings, fields, sharing, spaces, roles, workspaces])

const decide = (rules: object) => call('ada', 'POST /functions/saveSharingRules', rules)
const addSpace = async (fields: object = {}) => call('ada', 'POST /entities/Space', { name: 'Board', ...fields })
const sees = async (id: string) => typeof (await call('bea', `GET /entities/Space/${id}`)) !== 'string'

test('people ask only for what the owner lets them ask for', async () => {
  const ask = (action: string) =>
    call('bea', 'POST /functions/askForAccess', { kind: 'List', item: `a list to ${action}`, action })
  await decide({ request_edit_access_view_only: false })
  expect(await ask('EDIT')).toBe('403 ITEM_ACCESS_REQUESTS_DISABLED')
  expect(await ask('VIEW')).toMatchObject({ data: { status: 'PENDING' } })
  await decide({ request_access: false, request_edit_access_view_only: true })
  expect([await ask('EDIT'), await ask('VIEW')]).toEqual(Array(2).fill('403 ITEM_ACCESS_REQUESTS_DISABLED'))
})

test('a new space is private where the owner wants that, unless somebody says otherwise', async () => {
  expect(await sees((await addSpace()).id)).toBe(true)
  await decide({ make_new_spaces_private: true })
  expect(await sees((await addSpace()).id)).toBe(false)
  expect(await sees((await addSpace({ is_private: false })).id)).toBe(true)
})

test('administrators manage private spaces as long as the owner lets them', async () => {
  const { id } = await addSpace({ is_private: true })
  await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { role_id: 'workspace-admin' }),
  )
  const share = () =>
    call('bea', 'POST /functions/shareWith', {
      kind: 'Space',
      id,
      who: { type: 'USER', id: 'gil@example.com' },
      level: 'VIEW',
    })
  expect([await sees(id), await share()]).toEqual([false, '404 NOT_FOUND'])
  await decide({ admins_manage_private_spaces: true })
  expect(await share()).toMatchObject({ data: { canManage: true } })
  await decide({ admins_manage_private_spaces: false })
  expect(await sees(id)).toBe(false)
})

test('administrators manage the fields of private lists as long as the owner lets them, and see nothing else there', async () => {
  const { id: list } = await call('ada', 'POST /entities/List', { name: 'Pay', space_id: 'studio', is_private: true })
  const field = { field_type: 'number', location_type: 'list', location_id: list, list_id: list }
  const { id } = await call('ada', 'POST /entities/CustomField', { ...field, name: 'Salary' })
  const rename = (name: string) => call('bea', `PATCH /entities/CustomField/${id}`, { ...field, name })
  const listNames = async () =>
    (await call('bea', 'GET /entities/CustomField')).map(({ name }: { name: string }) => name)
  expect([await rename('Wage'), await listNames()]).toEqual(['404 NOT_FOUND', []])
  await decide({ admins_manage_private_custom_fields: true })
  expect([await rename('Wage'), await listNames()]).toMatchObject([{ name: 'Wage' }, ['Wage']])
  expect(await call('bea', `GET /entities/List/${list}`)).toBe('404 NOT_FOUND')
  await decide({ admins_manage_private_custom_fields: false })
  expect([await rename('Pay'), await listNames()]).toEqual(['404 NOT_FOUND', []])
})
