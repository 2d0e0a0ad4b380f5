import { expect, test } from 'vitest'
import { stagesAndQueuesOf } from '#client/automations/overview/useOutdatedRules.ts'
import {
  countUsage,
  filterRules,
  groupRules,
  noFilters,
  type RuleFilters,
} from '#client/automations/overview/visibleRules.ts'
import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

const rule = (name: string, event: AutomationEventType, more: Partial<AutomationRuleItem> = {}) =>
  ({
    id: name,
    name,
    event,
    trigger_json: { eventType: event, filtersJson: {} },
    actions_json: [{ type: 'notify_assignee', params: {} }],
    is_active: true,
    approval_status: 'APPROVED',
    owner_email: 'ada@example.com',
    last_edited_by: 'ada@example.com',
    run_count: 0,
    recent_runs: [],
    ...more,
  }) as unknown as AutomationRuleItem

const is = (field: string, value: string) => ({ field, op: 'is', value })
const ran = (day: string, last_run_status: AutomationRuleItem['last_run_status'] = 'SUCCESS') => ({
  last_run_at: `2026-01-${day}T09:00:00.000Z`,
  last_run_status,
  run_count: 1,
})
const branch = {
  conditions: { operator: 'AND', conditions: [is('priority', 'High')] },
  then: [{ type: 'add_comment', params: {} }],
}
const rules = [
  rule('Alert', 'task.overdue', ran('02')),
  rule('Bugs', 'task.completed', { actions_json: [{ type: 'branch', params: branch }] }),
  rule('Chat', 'chat.message_sent', { is_active: false, owner_email: 'bea@example.com' }),
  rule('Done', 'task.completed', { ...ran('03'), approval_status: 'REJECTED' }),
  rule('Early', 'task.completed', ran('01')),
]

test.for<[Partial<RuleFilters>, string[]]>([
  [{}, ['Alert', 'Bugs', 'Chat', 'Done', 'Early']],
  [{ search: ' alert' }, ['Alert']],
  [{ search: 'WHEN CHAT' }, ['Chat']],
  [{ status: 'paused' }, ['Chat']],
  [{ status: 'attention' }, ['Done', 'Early']],
  [{ status: 'never-run' }, ['Bugs', 'Chat']],
  [{ owner: 'bea@example.com' }, ['Chat']],
  [
    { facets: { triggers: ['task.completed'], conditions: ['priority'], actions: ['notify_assignee', 'add_comment'] } },
    ['Bugs'],
  ],
])('people find rules by %j: %j', ([filters, names]) => {
  const found = filterRules(
    rules,
    { ...noFilters, ...filters },
    ({ event }) => `When ${event.split('.')[0]}`,
    new Map([['Early', {}]]),
  )
  expect(found.map(({ name }) => name)).toEqual(names)
})

test('rules stand in groups, those that need somebody first, and those that never ran last', () => {
  const groups = groupRules(rules, 'recent', new Map()).map(({ group, rules }) => [
    group,
    ...rules.map(({ name }) => name),
  ])
  expect(groups).toEqual([
    ['attention', 'Done'],
    ['progress', 'Early', 'Bugs'],
    ['dates', 'Alert'],
    ['other', 'Chat'],
  ])
})

test('usage counts what rules hear and what they do', () => {
  const clip = { type: 'attach_clip_to_message', params: {} }
  expect(countUsage([rule('One', 'chat.reply_added', { actions_json: [clip] }), rule('Two', 'task.moved')])).toEqual([
    { area: 'chat', count: 2 },
    { area: 'clips', count: 1 },
    { area: 'tasks', count: 1 },
  ])
})

test('the stages and queues that a rule names are found in all its parts', () => {
  const named = rule('Deal', 'crm.deal.stage_changed', {
    trigger_json: { eventType: 'crm.deal.stage_changed', filtersJson: { stageId: 'offer' } },
    conditions_json: { operator: 'AND', conditions: [is('deal.stage_id', 'trial'), is('deal.title', 'Roof')] },
    actions_json: [
      {
        type: 'branch',
        params: {
          conditions: { operator: 'AND', conditions: [is('ticket.queue_id', 'harbour')] },
          // oxlint-disable-next-line unicorn/no-thenable -- rules call it so
          then: [
            { type: 'change_record_state', params: { state: 'won' } },
            { type: 'change_record_state', params: { state: 'CLOSED' } },
          ],
        },
      },
    ],
  })
  expect(stagesAndQueuesOf(named)).toEqual(['offer', 'trial', 'harbour', 'won'])
})
