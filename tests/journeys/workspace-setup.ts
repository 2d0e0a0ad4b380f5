import { test } from 'vitest'
import { visit } from '#tests/journey.ts'

test('a new workspace has what its owner has answered, and leads on to inviting others', async () => {
  const page = await visit('/', { person: 'una', workspace: '' })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await press('New workspace')
  await page.getByRole('textbox', { name: 'Name' }).fill('Harbour')
  await page.keyboard.press('Enter')
  await page.getByText('Deliverables').waitFor()
  await press('Add these')
  await press('Skip')
  await press('Add these')
  await page.getByRole('checkbox', { name: /^Invite teammates/ }).check()
  await press('Create workspace')
  await page.getByRole('dialog', { name: /^Invite/ }).waitFor()

  await page.goto('/Spaces')
  await page.getByRole('link', { name: 'Open Projects' }).click()
  await page.getByRole('link', { name: /^Project plan.*2 tasks/ }).waitFor()
})
