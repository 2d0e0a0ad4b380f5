import { expect, test } from 'vitest'
import { findHidden } from '#tests/findHidden.ts'
import { ask, readMailTo, visit } from '#tests/journey.ts'
import { password } from '#tests/people.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('an invitation is pending until somebody joins with it, and the open list follows', async () => {
  const ada = await visit('/Members', { person: 'ada' })
  await ada.getByRole('button', { name: 'Invite people' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Invite people' })
  await dialog.getByLabel('Email addresses').fill('Cem <Cem@example.com>, bea@example.com')
  await dialog.getByRole('button', { name: 'Send invitation' }).click()
  await dialog.getByText('bea@example.com is already in this workspace.').waitFor()
  expect(await dialog.getByLabel('Email addresses').inputValue()).toBe('bea@example.com')
  await ada.keyboard.press('Escape')
  await ada.getByRole('button', { name: 'Go back' }).click()
  await ada.keyboard.press('Escape')
  await ada.getByRole('button', { name: 'Discard' }).click()
  await dialog.waitFor({ state: 'detached' })
  const row = ada.getByRole('row', { name: 'cem@example.com' })
  await row.getByText('Pending').waitFor()
  // On an upright tablet there is no room for all columns, and yet for what can be done with a person.
  await ada.setViewportSize({ width: 820, height: 1180 })
  expect(await findHidden(ada.getByRole('table').locator('..'))).toEqual([])
  await ada.setViewportSize({ width: 1440, height: 900 })

  const { token, text } = await readMailTo('cem@example.com')
  expect(text).not.toContain('language=')
  const first = await ada.context().browser()!.newPage({ locale: 'tr-TR' })
  await first.goto(new URL(`/invite/${token}`, ada.url()).href)
  await first.getByRole('button', { name: 'Katıl' }).waitFor()
  await first.close()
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
  // Their page does not hear of others yet.
  let connect = () => {}
  await cem.routeWebSocket(/socket/, socket => void (connect = () => socket.connectToServer()))
  await cem.goto(`/ListView?list_id=${list_id}`)
  await cem.getByText('Tent').first().waitFor()
  await row.getByRole('button', { name: 'Actions for Cem' }).click()
  await ada.getByRole('menuitem', { name: 'Remove from workspace' }).click()
  await ada.getByRole('dialog').getByRole('button', { name: 'Remove' }).click()
  await row.getByText('Deactivated').waitFor()
  await row.getByText('Cem', { exact: true }).waitFor()
  connect()
  await cem.getByText('You are no longer in Example').waitFor()
  expect(await cem.getByText('Tent').count()).toBe(0)

  // An invitation brings them back to their work.
  await row.getByRole('button', { name: 'Actions for Cem' }).click()
  await ada.getByRole('menuitem', { name: 'Invite again' }).click()
  await dialog.getByRole('button', { name: 'Send invitation' }).click()
  await row.getByText('Pending').waitFor()
  let back = ''
  while (!back) back = (await readMailTo('cem@example.com')).token // another mail told of the tent
  await cem.goto(`/invite/${back}`)
  await row.getByText('Active').waitFor()
  await cem.goto(`/ListView?list_id=${list_id}`)
  await cem.getByText('Tent').first().waitFor()
})

test('a link and an invitation to a wrong address can be withdrawn', async () => {
  const ada = await visit('/Members', { person: 'ada' })
  await ask(ada, 'ada', '/workspaces/workspace/invites', { email: 'wrnog@example.com' })
  const { token } = await ask(ada, 'ada', '/workspaces/workspace/invites', {})
  const row = ada.getByRole('row', { name: 'wrnog@example.com' })
  await row.getByRole('button', { name: 'Withdraw' }).click()
  await row.waitFor({ state: 'detached' })
  await ada.getByRole('listitem').filter({ hasText: 'From ada@example.com' }).getByRole('button').click()
  await ada.getByRole('heading', { name: 'Invitation links' }).waitFor({ state: 'detached' })
  expect((await ada.request.get(`/api/workspace-invites/${token}`)).status()).toBe(404)
})

test('an account that is made for somebody begins with the access password, and is pending until they come', async () => {
  const ada = await visit('/Members', { person: 'ada' })
  await ada.getByRole('button', { name: 'Create account' }).click()
  await ada.getByRole('link', { name: 'Set password' }).click()
  for (const name of ['New password', 'Repeat new password'])
    await ada.getByLabel(name, { exact: true }).fill('Welcome-1')
  await ada.getByRole('button', { name: 'Save password' }).click()
  await ada.getByText('The access password is set').waitFor()

  await ada.goto('/Members')
  await ada.getByRole('button', { name: 'Create account' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Create account' })
  await dialog.getByLabel('Email address').fill('eda@example.com')
  await dialog.getByLabel('Full name').fill('Eda')
  await dialog.getByRole('button', { name: 'Create account' }).click()
  await dialog.waitFor({ state: 'detached' })
  const row = ada.getByRole('row', { name: 'eda@example.com' })
  await row.getByText('Pending').waitFor()

  const eda = await visit('/Inbox?email=eda%40example.com')
  await eda.getByLabel('Password', { exact: true }).fill('Welcome-1')
  await eda.keyboard.press('Enter')
  await eda.getByRole('button', { name: 'Email e•••@example.com' }).click()
  const { code } = await readMailTo('eda@example.com')
  await eda.getByLabel('Verification code').fill(code)
  await eda.keyboard.press('Enter')
  await row.getByText('Active').waitFor()
  expect(await row.getByText('Pending').count()).toBe(0)

  // The first thing is a password that nobody else knows.
  await eda.getByLabel('Current temporary password').fill('Welcome-1')
  for (const name of ['New password', 'Repeat new password']) await eda.getByLabel(name, { exact: true }).fill(password)
  await eda.keyboard.press('Enter')
  await eda.getByRole('link', { name: 'Inbox' }).first().waitFor()
})
