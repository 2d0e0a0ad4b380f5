import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('what an owner takes from a role is gone from open pages, and comes back with it', async () => {
  const ada = await visit('/WorkspaceSettings?section=security', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id, tags: ['Red'] }, 'create'))
  const bea = await visit('/TaskPermalink?task_id=tent', { person: 'bea' })
  await bea.getByRole('dialog', { name: 'Tent' }).getByRole('button', { name: 'Tags' }).click()
  const settings = bea.getByRole('button', { name: 'Tag settings' })
  await settings.waitFor()

  const switchTags = async (isOn: boolean) => {
    await ada.getByRole('switch', { name: 'Manage Tags for Member' }).setChecked(isOn)
    await ada.getByRole('button', { name: 'Save permissions' }).click()
    await ada.getByText('Security policy saved').first().waitFor()
  }
  const tag = { scope_type: 'space', scope_id: 'studio', tag: { id: 'blue', name: 'Blue', color: null } }
  await switchTags(false)
  await settings.waitFor({ state: 'detached' })
  expect(await ask(bea, 'bea', '/functions/saveTag', tag)).toBe(403)
  await switchTags(true)
  await settings.waitFor()
  expect(await ask(bea, 'bea', '/functions/saveTag', tag)).toHaveProperty('data')
})

test('an owner makes a role from a preset, and gives it up again', async () => {
  const ada = await visit('/Roles', { person: 'ada' })
  await ada.getByRole('button', { name: 'Create Role' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Create New Role' })
  await dialog.getByRole('textbox', { name: 'Role Name' }).fill(' guest')
  await dialog.getByText('A role named “guest” already exists.').waitFor()
  await dialog.getByRole('textbox', { name: 'Role Name' }).fill('Designer')
  await dialog.getByRole('combobox', { name: 'Access preset' }).click()
  await ada.getByRole('option', { name: 'User' }).click()
  const tags = dialog.getByRole('switch', { name: 'Manage tags' })
  expect(await tags.isChecked()).toBe(true)
  await tags.uncheck()
  await dialog.getByRole('button', { name: 'Create' }).click()
  await dialog.waitFor({ state: 'detached' })

  await ada.getByRole('button', { name: 'Edit Designer' }).click()
  const again = ada.getByRole('dialog', { name: 'Edit Role' })
  expect(await again.getByRole('switch', { name: 'Manage tags' }).isChecked()).toBe(false)
  expect(await again.getByRole('switch', { name: 'Edit tasks' }).isChecked()).toBe(true)
  await ada.keyboard.press('Escape')
  await ada.getByRole('button', { name: 'Delete Designer' }).click()
  await ada.getByRole('dialog', { name: 'Delete role' }).getByRole('button', { name: 'Delete' }).click()
  await ada.getByRole('button', { name: 'Edit Designer' }).waitFor({ state: 'detached' })
})

test('an owner gives a single member one permission beside the role, and takes it back', async () => {
  const ada = await visit('/WorkspaceSettings?section=security', { person: 'ada' })
  const member = ada.getByRole('listitem').filter({ hasText: 'bea@example.com' })
  await member.getByText('No direct grants').waitFor()
  await ada.getByRole('combobox', { name: 'Permission for Bea' }).click()
  await ada.getByRole('option', { name: 'Invite members' }).click()
  await member.getByRole('button', { name: 'Grant' }).click()
  await member.getByRole('button', { name: 'Invite members' }).waitFor()
  const invite = () => ask(ada, 'bea', '/workspaces/workspace/invites', { role_id: 'workspace-user' })
  expect(await invite()).toHaveProperty('token')
  await member.getByRole('button', { name: 'Invite members' }).click()
  await member.getByText('No direct grants').waitFor()
  expect(await invite()).toBe(403)
})

test('a role whose answer is lost is there once: the page asks for it, also after a reload', async () => {
  const ada = await visit('/Roles', { person: 'ada' })
  const dialog = ada.getByRole('dialog', { name: 'Create New Role' })
  const create = async (name: string) => {
    await ada.getByRole('button', { name: 'Create Role' }).click()
    await dialog.getByRole('textbox', { name: 'Role Name' }).fill(name)
    await dialog.getByRole('button', { name: 'Create' }).click()
  }
  const check = { name: 'Check original request' }
  const cancel = { name: 'Cancel uncommitted request' }

  await ada.route('**/functions/saveRole', route => route.fetch().then(() => route.abort()), { times: 1 })
  await create('Painter')
  await dialog.getByText('The original request is unconfirmed').waitFor()
  expect(await dialog.getByRole('textbox', { name: 'Role Name' }).isDisabled()).toBe(true)
  await dialog.getByRole('button', check).click()
  await dialog.waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: 'Edit Painter' }).waitFor()

  // This one never arrives.
  await ada.route('**/functions/saveRole', route => route.abort(), { times: 1 })
  await create('Potter')
  await dialog.getByRole('button', check).waitFor()
  await ada.reload()
  const notice = ada.getByRole('region', { name: 'Notifications' }).getByText('Role', { exact: true })
  await notice.waitFor()
  await ada.getByRole('button', check).click()
  await ada.getByText('The result is still unconfirmed').waitFor()
  await ada.getByRole('button', cancel).click()
  await notice.waitFor({ state: 'detached' })
  await create('Potter')
  await dialog.waitFor({ state: 'detached' })
  // Two of a name would be refused here.
  for (const name of ['Painter', 'Potter']) await ada.getByRole('button', { name: `Edit ${name}` }).waitFor()
})
