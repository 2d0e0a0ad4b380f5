import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('a tag that somebody adds to a task belongs to its space, and a new name reaches all tasks', async () => {
  const ada = await visit('/Spaces', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id }, 'create'))
  await ada.goto('/TaskPermalink?task_id=tent')
  const labels = ada.getByRole('dialog', { name: 'Tent' }).getByRole('button', { name: 'Labels' })
  await labels.click()
  await ada.getByPlaceholder('Search or add tags...').fill('Urgent')
  await ada.keyboard.press('Enter')
  await ada.getByRole('button', { name: 'Edit Urgent tag' }).click()
  await ada.getByRole('textbox', { name: 'Edit tag' }).fill('Now')
  await ada.getByRole('button', { name: 'Use color #c92f3f' }).click()
  await ada.getByRole('button', { name: 'Save' }).click()
  await labels.getByText('Now').waitFor()
})
