import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

test('a deleted task is gone for everybody, and back in its list for everybody when somebody restores it', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Posters', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id }, 'create'))
  await ask(ada, 'ada', '/tasks/pegs/edits', taskEdit({ title: 'Pegs', parent_task_id: 'tent' }, 'create'))
  const bea = await visit(`/ListView?list_id=${list_id}`, { person: 'bea' })
  await ada.goto(`/ListView?list_id=${list_id}`)
  await taskRow(ada, 'Tent').click({ button: 'right', position: { x: 200, y: 10 } })
  await ada.getByRole('menuitem', { name: 'Delete' }).click()
  await ada.getByRole('button', { name: 'Delete task' }).click()
  for (const page of [ada, bea]) await taskRow(page, 'Tent').waitFor({ state: 'detached' })

  await ada.goto('/DeletedItems')
  await ada.getByRole('row', { name: 'Tent' }).getByRole('button', { name: 'Restore' }).click()
  await taskRow(bea, 'Tent').waitFor()
  await ada.getByText('Nothing is deleted').waitFor()
  await ada.getByRole('button', { name: 'Open', exact: true }).click()
  const task = ada.getByRole('dialog', { name: 'Tent' })
  await task.getByRole('tab', { name: 'Subtasks' }).click()
  await task.getByText('Pegs', { exact: true }).waitFor()
})
