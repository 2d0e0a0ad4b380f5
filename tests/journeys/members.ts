import { expect, test } from 'vitest'
import { ask, readMailTo, visit } from '#tests/journey.ts'
import { password } from '#tests/people.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('an invitation is pending until somebody joins with it, and the open list follows', async () => {
  const ada = await visit('/Members', { person: 'ada' })
  await ada.getByRole('button', { name: 'Invite people' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Invite people' })
  await dialog.getByLabel('E-mail addresses').fill('Cem <Cem@example.com>, bea@example.com')
  await dialog.getByRole('button', { name: 'Send invitation' }).click()
  await dialog.getByText('bea@example.com is already in this workspace.').waitFor()
  await dialog.getByLabel('E-mail addresses').fill('Cem <Cem@example.com>')
  await dialog.getByRole('button', { name: 'Send invitation' }).click()
  await dialog.waitFor({ state: 'detached' })
  const row = ada.getByRole('row', { name: 'cem@example.com' })
  await row.getByText('Pending').waitFor()

  const { token } = await readMailTo('cem@example.com')
  const cem = await visit(`/invite/${token}`)
  await cem.getByLabel('Full name').fill('Cem')
  for (const name of ['New password', 'Repeat the password']) await cem.getByLabel(name).fill(password)
  await cem.getByRole('button', { name: 'Join' }).click()
  await row.getByText('Active').waitFor()
  await row.getByText('Cem', { exact: true }).waitFor()

  // Whoever is removed is out at once, and their name stays.
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  const tent = { title: 'Tent', list_id, assignee_emails: ['cem@example.com'] }
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit(tent, 'create'))
  await cem.goto(`/Tasks?list=${list_id}`)
  await row.getByRole('button', { name: 'Actions for Cem' }).click()
  await ada.getByRole('menuitem', { name: 'Remove from workspace' }).click()
  await ada.getByRole('dialog').getByRole('button', { name: 'Remove' }).click()
  await row.getByText('Deactivated').waitFor()
  await row.getByText('Cem', { exact: true }).waitFor()
  await cem.getByText('Tent').waitFor({ state: 'detached' })
})

test('an account that is made for somebody is pending until they come', async () => {
  const ada = await visit('/Members', { person: 'ada' })
  await ada.getByRole('button', { name: 'Create account' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Create account' })
  await dialog.getByLabel('E-mail address').fill('eda@example.com')
  await dialog.getByLabel('Full name').fill('Eda')
  await dialog.getByLabel('Access password', { exact: true }).fill('Welcome-1')
  await dialog.getByRole('button', { name: 'Create account' }).click()
  await dialog.waitFor({ state: 'detached' })
  const row = ada.getByRole('row', { name: 'eda@example.com' })
  await row.getByText('Pending').waitFor()

  const eda = await visit('/')
  await eda.getByLabel('Email').fill('eda@example.com')
  await eda.getByLabel('Password', { exact: true }).fill('Welcome-1')
  await eda.keyboard.press('Enter')
  await eda.getByRole('button', { name: 'Email e•••@example.com' }).click()
  const { code } = await readMailTo('eda@example.com')
  await eda.getByLabel('Verification code').fill(code)
  await eda.keyboard.press('Enter')
  await row.getByText('Active').waitFor()
  expect(await row.getByText('Pending').count()).toBe(0)
})
