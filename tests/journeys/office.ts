import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'

test('the owner makes a business role and gives it to somebody, also from an older address', async () => {
  const ada = await visit('/WorkspaceSettings?section=roles', { person: 'ada' })
  await ada.getByRole('link', { name: 'Business roles' }).and(ada.locator('[aria-current]')).waitFor()
  await ada.getByRole('button', { name: 'New business role' }).click()
  const dialog = ada.getByRole('dialog', { name: 'New business role' })
  await dialog.getByRole('textbox', { name: 'Name' }).fill('Safety officer')
  await dialog.getByRole('button', { name: 'Create' }).click()

  const card = (name: string) => ada.getByRole('article', { name })
  const assign = async (role: string) => {
    await card(role).getByRole('button', { name: 'Assign a member' }).click()
    const choice = ada.getByRole('dialog', { name: role })
    await choice.getByRole('combobox', { name: 'Member' }).click()
    await ada.getByRole('option', { name: 'Bea' }).click()
    await choice.getByRole('button', { name: 'Assign' }).click()
    await card(role).getByText('1 assigned').waitFor()
  }
  await assign('Safety officer')
  expect(await card('Safety officer').getByRole('button', { name: 'Delete Safety officer' }).isDisabled()).toBe(true)
  await card('Safety officer').getByRole('button', { name: 'Remove Bea' }).click()
  await ada.getByRole('dialog').getByRole('button', { name: 'Remove' }).click()
  await card('Safety officer').getByText('0 assigned').waitFor()

  const closed = await visit('/Teams', { person: 'bea' })
  await closed.getByText('Only members with team-management access can manage teams.').waitFor()
  // Whoever heads Systems and Procedures looks after the organization from now on.
  const bea = await visit('/OfficeAutomation?tab=roles', { person: 'bea' })
  await bea.getByRole('link', { name: 'Organization' }).and(bea.locator('[aria-current]')).waitFor()
  await assign('Head of Systems and Procedures')
  await bea.getByRole('button', { name: 'Add unit' }).first().waitFor()
})
