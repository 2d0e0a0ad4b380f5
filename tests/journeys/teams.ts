import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'

test('whoever comes into a team finds its channel at once, and loses it with the team', async () => {
  const bea = await visit('/Inbox', { person: 'bea' })
  const channel = (name: string) => bea.getByRole('link', { name: `${name} T`, exact: true })
  const ada = await visit('/Teams', { person: 'ada' })
  await ada.getByRole('button', { name: 'New team' }).click()
  const dialog = ada.getByRole('dialog', { name: 'New team' })
  await dialog.getByLabel('Team name').fill('Crew')
  await dialog.getByRole('option', { name: 'Bea' }).click()
  await dialog.getByRole('button', { name: 'Create team' }).click()
  await dialog.waitFor({ state: 'detached' })
  const row = ada.getByRole('row', { name: '@crew' })
  await row.getByText('1 member', { exact: true }).waitFor()
  await channel('Crew').waitFor()

  const choose = async (action: string) => {
    await row.getByRole('button', { name: 'Actions for' }).click()
    await ada.getByRole('menuitem', { name: action }).click()
  }
  await choose('Task report')
  await ada.getByLabel('Report on').getByText('Crew').waitFor()
  await ada.goBack()
  await choose('Rename')
  await ada.getByRole('dialog').getByRole('textbox').fill('Sailors')
  await ada.getByRole('button', { name: 'Continue' }).click()
  await channel('Sailors').waitFor()

  // Whoever manages no teams still finds who is in one.
  await bea.getByRole('button', { name: 'Search or jump to…' }).click()
  await bea.getByRole('combobox', { name: 'Search or jump to…' }).fill('Sailors')
  await bea.locator('[data-result-entity="Team"]').click()
  await bea.getByRole('dialog', { name: 'Sailors' }).getByText('Bea').waitFor()
  await bea.keyboard.press('Escape')

  await choose('Delete team')
  await ada.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await channel('Sailors').waitFor({ state: 'detached' })
  expect(await row.count()).toBe(0)
})
