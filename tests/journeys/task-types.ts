import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('a new type is there for all tasks at once, and keeps them when it is renamed', async () => {
  const bea = await visit('/Spaces', { person: 'bea' })
  const { id: list_id } = await ask(bea, 'ada', '/entities/List', { name: 'Shop', space_id: 'studio' })
  await ask(bea, 'ada', '/tasks/basket/edits', taskEdit({ title: 'The basket is empty', list_id }, 'create'))
  await bea.goto('/TaskPermalink?task_id=basket')
  const task = bea.getByRole('dialog', { name: 'The basket is empty' })
  await task.getByRole('button', { name: 'All properties' }).click()

  const ada = await visit('/WorkspaceSettings?section=taskTypes', { person: 'ada' })
  await ada.getByRole('button', { name: 'Add task type' }).click()
  await ada.getByRole('button', { name: 'Add Bug' }).click()
  await ada.getByRole('button', { name: 'Bug: Added' }).waitFor()
  await ada.keyboard.press('Escape')

  await task.getByRole('button', { name: 'Type' }).click()
  await bea.getByRole('menuitemradio', { name: 'Bug' }).click()
  await task.getByRole('button', { name: 'Type' }).getByText('Bug').waitFor()

  await ada.getByRole('button', { name: 'Bug', exact: true }).click()
  await ada.getByLabel('Name').fill('Defect')
  await ada.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await task.getByRole('button', { name: 'Type' }).getByText('Defect').waitFor()
})
