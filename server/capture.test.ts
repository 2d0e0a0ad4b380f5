import { expect, test } from 'vitest'
import fields from '#server/fields/feature.ts'
import spaces from '#server/spaces/feature.ts'
import capture from '#server/tasks/capture/feature.ts'
import tasks from '#server/tasks/feature.ts'
import workflows from '#server/workflows/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call } = await openTestDoor([capture, fields, spaces, tasks, workflows])

const workspace_id = 'workspace'
const studio = { scope_type: 'SPACE', scope_id: 'studio' }
const parse = async (person: string, text: string, context_scope: object = studio) =>
  (await call(person, 'POST /functions/parseAICapture', { workspace_id, text, today: '2026-03-12', context_scope }))
    .data
const addList = (name: string, more = {}) => call('ada', 'POST /entities/List', { name, space_id: 'studio', ...more })

test('a sentence becomes one task, in the list that it names or that is the only one here', async () => {
  const plans = await addList('Plans')
  const proposal = await parse('bea', 'Call Ben tomorrow urgent')
  expect(proposal).toMatchObject({ missingFields: [], proposalJson: { title: 'Call Ben', listId: plans.id } })

  const other = await addList('Board matters', { is_private: true })
  const confirm = (chosen_list_id: string, person = 'bea') =>
    call(person, 'POST /functions/confirmAICapture', {
      workspace_id,
      proposal_json: proposal.proposalJson,
      chosen_list_id,
      source_ref_id: proposal.sourceRefId,
    })
  expect(await confirm(other.id)).toBe('404 NOT_FOUND')
  expect(await confirm(plans.id, 'gil')).toBe('403 FORBIDDEN')
  const [{ data: task }] = await Promise.all([confirm(plans.id), confirm(plans.id)])
  expect(task).toMatchObject({ title: 'Call Ben', due_date: '2026-03-13', priority: 'urgent', list_id: plans.id })
  expect(await call('ada', 'GET /entities/Task')).toHaveLength(1)

  // A list that somebody does not see is never proposed to them.
  expect((await parse('ada', 'Call Ben')).missingFields).toEqual(['listId'])
  expect((await parse('ada', 'Call Ben in Board matters')).proposalJson.listId).toBe(other.id)
  expect((await parse('bea', 'Call Ben in Board matters')).proposalJson.title).toBe('Call Ben in Board matters')
  const scope = { scope_type: 'WORKSPACE', scope_id: 'workspace', default_list_id: plans.id }
  expect((await parse('ada', 'Call Ben', scope)).proposalJson.listId).toBe(plans.id)

  // Nor is one that lies in an archived space.
  const { id: space_id } = await call('ada', 'POST /entities/Space', { name: 'Old' })
  await addList('Plans', { space_id })
  await call('ada', `PATCH /entities/Space/${space_id}`, { is_archived: true })
  expect((await parse('ada', 'Call Ben in Plans', scope)).proposalJson).toMatchObject({
    title: 'Call Ben',
    listId: plans.id,
  })
})
