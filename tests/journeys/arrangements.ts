import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('somebody keeps how a list looks, and a colleague opens it in the same way', async () => {
  const ada = await visit('/Spaces', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Shop', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/basket/edits', taskEdit({ title: 'The basket is empty', list_id }, 'create'))
  await ada.goto(`/ListView?list_id=${list_id}`)
  await ada.getByRole('button', { name: 'View settings' }).click()
  await ada.getByPlaceholder('Find a field').fill('kind')
  await ada.getByRole('switch', { name: 'Task kind' }).click()
  await ada.getByRole('button', { name: 'Saved arrangements' }).click()
  const arrangements = ada.getByRole('dialog', { name: 'Saved arrangements' })
  await arrangements.getByLabel('Arrangement name').fill('With types')
  await arrangements.getByRole('switch', { name: 'Limit access to invited people' }).click()
  await arrangements.getByRole('button', { name: 'Save as an arrangement' }).click()
  await arrangements.getByText('With types').waitFor()

  const bea = await visit(`/ListView?list_id=${list_id}`, { person: 'bea' })
  await bea.getByRole('button', { name: 'View settings' }).click()
  await bea.getByRole('button', { name: 'Saved arrangements' }).click()
  await bea.getByRole('button', { name: 'Actions for With types' }).click()
  await bea.getByRole('menuitemcheckbox', { name: 'Open with this arrangement' }).click()
  await bea.keyboard.press('Escape')
  await bea.locator('.task-head').getByText('Task kind').waitFor()
})
