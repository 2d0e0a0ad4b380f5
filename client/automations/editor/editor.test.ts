import { expect, test, vi } from 'vitest'
import { processStepEditor } from '#client/automations/editor/processStepEditor.ts'
import { actionsFor, draftOf, nameFromSentence, newDraft, toRuleFields } from '#client/automations/editor/ruleDraft.ts'
import { changeCondition, changeOperator } from '#client/automations/shared/conditions/changeCondition.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'

const begun = newDraft(false, 'ana@example.com')

test('a rule is saved as people see it', () => {
  const draft = { ...begun, name: ' Late ', scope_id: 'chosen before' }
  expect(toRuleFields(draft)).toEqual({
    name: 'Late',
    scope_type: 'WORKSPACE',
    scope_id: null,
    run_as_user_email: 'ana@example.com',
    trigger_json: { eventType: 'task.completed', filtersJson: {} }, // without the schedule
    conditions_json: null,
    actions_json: [{ type: 'notify_assignee', params: {} }],
  })
})

test('a rule comes back as it was saved', () => {
  const saved = toRuleFields({
    ...begun,
    name: 'Monday',
    trigger: { eventType: 'schedule.due', filtersJson: {} },
    conditions: { operator: 'OR', conditions: [{ field: 'title', op: 'contains', value: 'plan' }] },
  })
  // As the editor opens one that has a draft: nothing else of the record is sent back.
  const stored = { ...saved, id: 'monday', event: 'schedule.due', draft_json: { actions_json: [] } }
  expect(toRuleFields(draftOf(stored, begun))).toEqual(saved)
})

test('with an event that has no task, a step that nobody has touched follows', () => {
  const chat = 'chat.message_sent'
  const alone = actionsFor(chat, begun.actions_json, 'task.completed')
  expect(alone).toEqual([{ type: 'notify_people', params: {} }])
  expect(actionsFor('task.created', alone, chat)).toEqual(begun.actions_json)
  const told = [{ type: 'notify_people', params: { message: 'Hello' } }]
  expect(actionsFor('task.created', told, chat)).toBe(told)
})

test('a rule without a name is called by what it does', () => {
  expect(nameFromSentence('IF  a task is late')).toBe('a task is late')
  expect(nameFromSentence('x'.repeat(200))).toHaveLength(120)
})

test('a condition loses what belonged to the field or comparison before', () => {
  const fields = [
    { value: 'status', label: 'Status', operators: ['is', 'is_empty'] },
    { value: 'custom_field', label: 'Custom field', operators: ['is', 'between'] },
  ]
  const offered = { fields, optionsByField: { status: [{ value: 'todo', label: 'To do' }] } }
  const compared = {
    field: 'custom_field',
    op: 'between',
    value: 1,
    secondaryValue: 2,
    fieldKey: 'size',
    valueSource: 'field' as const,
    valueFieldKey: 'other',
  }
  expect(changeCondition(compared, { op: 'is' }, offered)).toMatchObject({
    value: 1,
    secondaryValue: '',
    valueSource: 'literal',
    valueFieldKey: '',
  })
  const next = changeCondition(compared, { field: 'status' }, offered)
  expect(next).toMatchObject({ op: 'is', value: 'todo', fieldKey: '', valueSource: 'literal' })
  expect(changeCondition(next, { op: 'is_empty' }, offered).value).toBe('')
})

test('"not" is said of all conditions that were there', () => {
  const conditions = [
    { field: 'title', op: 'is', value: 'a' },
    { field: 'title', op: 'is', value: 'b' },
  ]
  expect(changeOperator({ operator: 'OR', conditions }, 'NOT')).toEqual({
    operator: 'NOT',
    conditions: [{ operator: 'OR', conditions }],
  })
})

test('steps within a branch are moved from outside, as long as they are there', () => {
  vi.stubGlobal('requestAnimationFrame', vi.fn())
  const step = (type: string): AutomationAction => ({ type, params: {} })
  let actions = [step('follow_task'), { type: 'branch', params: { otherwise: [step('add_tag'), step('remove_tag')] } }]
  const change = (next: typeof actions) => (actions = next)
  const editor = processStepEditor([1, 'otherwise', 1], actions, change)!
  expect(editor).toMatchObject({ selectedIndex: 1, length: 2, keepLast: false })
  editor.move(1, -1)
  expect(actions[1]!.params.otherwise).toEqual([step('remove_tag'), step('add_tag')])
  expect(processStepEditor([0, 'then', 0], actions, change)).toBeUndefined()
})
