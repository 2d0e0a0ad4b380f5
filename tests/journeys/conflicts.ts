import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('who changes what somebody else has just changed reads both versions, and chooses', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Plans', space_id: 'studio' })
  const { task } = await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id }, 'create'))

  const bea = await visit('/TaskPermalink?task_id=tent', { person: 'bea' })
  const title = bea.getByRole('textbox', { name: 'Title' })
  await title.fill('Small tent')
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Big tent' }, 'update', task))
  await title.press('Enter')

  await bea.getByText('Both versions preserved').waitFor()
  await bea.getByRole('dialog').getByText('Both versions wait for a decision.').waitFor()
  await bea.getByRole('link', { name: 'Compare' }).first().click()
  await bea.getByRole('heading', { name: 'Conflict Center' }).waitFor()
  await bea.getByText('Big tent', { exact: true }).last().waitFor()
  await bea.getByText('Small tent', { exact: true }).waitFor()
  await bea.getByRole('button', { name: 'Use incoming' }).click()
  await bea.getByRole('heading', { name: 'Small tent' }).waitFor()
  await bea.getByText('Nothing to decide').waitFor({ state: 'detached' })
  await bea.getByText('Bea has decided.').waitFor()

  // A guest who works on a task decides about what is theirs to change.
  const shared = taskEdit({ assignee_emails: ['gil@example.com'] })
  const { task: seen } = await ask(ada, 'ada', '/tasks/tent/edits', shared)
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ status: 'done' }, 'update', seen))
  await ask(ada, 'gil', '/tasks/tent/edits', taskEdit({ status: 'in_progress' }, 'update', seen))
  const gil = await visit('/TaskPermalink?task_id=tent', { person: 'gil' })
  await gil.getByRole('dialog').getByRole('link', { name: 'Compare' }).click()
  await gil.getByRole('button', { name: 'Use incoming' }).click()
  await gil.getByText('Gil has decided.').waitFor()
})
