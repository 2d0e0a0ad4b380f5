import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

test('a deleted task is gone for everybody, and back in its list for everybody when somebody restores it', async () => {
  const ada = await visit('/', { person: 'ada' })
  const list = await ask(ada, 'ada', '/entities/List', { name: 'Posters', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id: list.id }, 'create'))
  const bea = await visit(`/ListView?list_id=${list.id}`, { person: 'bea' })
  await taskRow(bea, 'Tent').waitFor()

  await ada.goto('/DeletedItems')
  await ada.getByText('Nothing is deleted').waitFor()
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({}, 'delete'))
  await taskRow(bea, 'Tent').waitFor({ state: 'detached' })

  await ada.getByRole('row', { name: 'Tent' }).getByRole('button', { name: 'Restore' }).click()
  await taskRow(bea, 'Tent').waitFor()
  await ada.getByText('Nothing is deleted').waitFor()
  await ada.getByRole('button', { name: 'Open', exact: true }).click()
  await ada.getByRole('dialog', { name: 'Tent' }).waitFor()
})
