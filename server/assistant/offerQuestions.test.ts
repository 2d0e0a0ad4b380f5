import { expect, onTestFinished, test } from 'vitest'
import type { AutomationRun } from '#common/automations/model/run.ts'
import type { RecordOf } from '#common/core/records.ts'
import { offerQuestions } from '#server/assistant/offerQuestions.ts'
import { openModels } from '#server/assistant/shared/models.ts'
import { type Feature, feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { startModelServer } from '#tests/modelServer.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(
  [
    '../{admin,comments,fields,roles,spaces,tasks,workflows,workspaces}/feature.ts',
    '../{forms/*,office/organization}/feature.ts',
    '../tasks/types/feature.ts',
    '../automations/{rules,runner}/feature.ts',
  ],
  { import: 'default', eager: true },
)

test('a rule goes on if a model agrees, and writes what it has asked for', async () => {
  const model = await startModelServer({
    think: ({ text, instructions }) => ({
      answer: instructions.includes('condition')
        ? { holds: text.includes('Roses'), reason: 'It is about roses, or not.' }
        : { answer: 'Water them. {{task.title}}' },
    }),
  })
  onTestFinished(() => model.stop())
  const questions = feature({}, f => offerQuestions(openModels(f.settings)))
  const { call, door } = await openTestDoor([questions, ...Object.values(features)], model.settings)
  await door.ready()
  const { data: rule } = await call('ada', 'POST /functions/createAutomationRule', {
    name: 'Advice',
    scope_type: 'WORKSPACE',
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'task.created', filtersJson: {} },
    actions_json: [
      { type: 'ai_gate', params: { prompt: 'It is about roses' } },
      { type: 'run_ai', params: { prompt: 'Give advice on {{task.title}}' } },
      { type: 'add_comment', params: { comment: 'Advice: {{ai.answer}}' } },
    ],
    is_active: true,
  })
  const { id: list_id } = await call('ada', 'POST /entities/List', { name: 'Garden', space_id: 'studio' })
  for (const title of ['Roses', 'Taxes'])
    await call('bea', `POST /tasks/${title}/edits`, taskEdit({ title, list_id }, 'create'))

  const statuses = async () => {
    const { data } = await call('ada', 'POST /functions/listAutomationRuns', { rule_id: rule.id })
    return (data.items as AutomationRun[]).map(({ status }) => status).toSorted()
  }
  await expect.poll(statuses).toEqual(['COMPLETED', 'SUCCESS'])
  const comments: RecordOf<'Comment'>[] = await call('bea', 'POST /entities/Comment/filter', { query: {} })
  expect(comments.map(({ task_id, body_rich }) => [task_id, body_rich])).toEqual([
    ['Roses', 'Advice: Water them. {{task.title}}'],
  ])
  expect(model.asked.map(({ text }) => text).join()).toContain('Give advice on Roses')
})
