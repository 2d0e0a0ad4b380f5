import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('somebody finds the step of an automation that has failed, and has it done again', async () => {
  const blank = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(blank, 'ada', '/entities/List', { name: 'Harbour', space_id: 'studio' })
  const after = { source: 'start_date', days: 2, target: 'due_date' }
  const { data: rule } = await ask(blank, 'ada', '/functions/createAutomationRule', {
    name: 'Urgent work has a date',
    scope_type: 'LIST',
    scope_id: list_id,
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'task.priority_changed', filtersJson: { toPriority: 'Urgent' } },
    conditions_json: null,
    actions_json: [{ type: 'set_date_relative', params: after }],
    is_active: true,
  })
  const id = crypto.randomUUID()
  const edit = (person: string, patch: object, operation?: 'create') =>
    ask(blank, person, `/tasks/${id}/edits`, taskEdit(patch, operation))
  await edit('ada', { title: 'Paint the boat', list_id }, 'create')
  await edit('bea', { priority: 'urgent' })

  const ada = await visit(`/Automations?rule=${rule.id}`, { person: 'ada' })
  await ada.getByText('One step failed').waitFor()
  await edit('bea', { start_date: '2026-12-28' })
  await ada.getByRole('button', { name: 'Retry this step' }).click()
  await ada.getByText('One step failed').waitFor({ state: 'detached' })

  const bea = await visit(`/TaskPermalink?task_id=${id}`, { person: 'bea' })
  await bea.getByText('Urgent work has a date').waitFor()
  await bea.getByText('30 Dec 2026').first().waitFor()
})
