import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('a tag that somebody adds to a task belongs to its space, and a new name reaches all tasks', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id }, 'create'))
  await ada.goto('/TaskPermalink?task_id=tent')
  const labels = ada.getByRole('dialog', { name: 'Tent' }).getByRole('button', { name: 'Tags' })
  await labels.click()
  await ada.getByPlaceholder('Search or add tags...').fill('Urgent')
  await ada.getByRole('option', { name: 'Create “Urgent”' }).waitFor()
  await ada.keyboard.press('Enter')
  await ada.getByRole('button', { name: 'Edit Urgent tag' }).click()
  await ada.getByRole('textbox', { name: 'Edit tag' }).fill('Now')
  await ada.getByRole('button', { name: 'Use color #c92f3f' }).click()
  await ada.getByRole('button', { name: 'Save' }).click()
  await labels.getByText('Now').waitFor()
})

test('the tags of a space are edited together, and a list can have its own', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Sailing', space_id: 'studio' })
  const boat = `boat-${list_id}`
  await ask(ada, 'ada', `/tasks/${boat}/edits`, taskEdit({ title: 'Boat', list_id, tags: ['Wood'] }, 'create'))
  await ada.goto(`/TaskPermalink?task_id=${boat}`)
  const labels = ada.getByRole('dialog', { name: 'Boat' }).getByRole('button', { name: 'Tags' })
  const editor = ada.getByRole('dialog', { name: 'Edit tags' })
  const apply = async (question: string) => {
    await editor.getByRole('button', { name: 'Apply changes' }).click()
    await ada.getByRole('dialog', { name: question }).getByRole('button', { name: 'Apply changes' }).click()
  }
  const add = async (name: string) => {
    await editor.getByRole('textbox', { name: 'New tag' }).fill(name)
    await ada.keyboard.press('Enter')
    await editor.getByRole('group', { name: `${name}. Drag` }).waitFor()
  }
  await labels.click()
  await ada.getByRole('button', { name: 'Tag settings' }).click()
  for (const name of ['Wood', 'Steel']) await add(name)
  await apply('Apply without saving a template?')
  await editor.waitFor({ state: 'detached' })

  await ada.goto(`/ListView?list_id=${list_id}`)
  await ada.locator('.sidebar-row').filter({ hasText: 'Sailing' }).click({ button: 'right' })
  await ada.getByRole('menuitem', { name: 'Edit tags' }).click()
  await editor.getByRole('button', { name: 'More options for Wood' }).click()
  await ada.getByRole('menuitem', { name: 'Delete' }).click()
  await apply('Apply tag changes?')
  const question = ada.getByRole('dialog', { name: 'Apply without saving a template?' })
  await question.getByRole('button', { name: 'Apply changes' }).click()
  await editor.waitFor({ state: 'detached' })
  await ada.goto(`/TaskPermalink?task_id=${boat}`)
  await labels.click()
  await ada.getByRole('option', { name: 'Steel' }).waitFor()
  expect(await ada.getByRole('option', { name: 'Wood' }).count()).toBe(0)
})
