import { expect, test } from 'vitest'
import { type Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(
  ['../{fields,roles,spaces,tasks,workflows,workspaces}/feature.ts', '../automations/{rules,runner}/feature.ts'],
  { import: 'default', eager: true },
)
const { call, door } = await openTestDoor(Object.values(features))
await door.ready() // from then on jobs are done

test('a rule that gives a field no value clears it', async () => {
  await call('ada', 'POST /entities/List', { id: 'garden', name: 'Garden', space_id: 'studio' })
  const place = { location_type: 'list', location_id: 'garden' }
  await call('ada', 'POST /entities/CustomField', { id: 'day', key: 'due', name: 'Due', field_type: 'date', ...place })
  await call('ada', 'POST /functions/createAutomationRule', {
    name: 'Clear',
    scope_type: 'LIST',
    scope_id: 'garden',
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'task.completed', filtersJson: {} },
    actions_json: [{ type: 'update_custom_field', params: { fieldKey: 'due' } }],
    is_active: true,
  })
  const task = { title: 'Roses', list_id: 'garden', custom_fields_values: { day: '2026-12-15' } }
  await call('ada', 'POST /tasks/roses/edits', taskEdit(task, 'create'))
  await call('ada', 'POST /tasks/roses/edits', taskEdit({ status: 'done' }))
  const values = async () => (await call('ada', 'GET /entities/Task/roses')).custom_fields_values
  await expect.poll(values).toEqual({ day: '', due: '' })
})
