import { expect, test } from 'vitest'
import {
  type AutomationRule,
  automationIntegrationApp,
  automationRequiredApps,
} from '#common/automations/requiredApps.ts'

const mail = { type: 'send_email' }
const branch = { type: 'condition', params: { otherwise: [mail] as object[] } }
branch.params.otherwise.push(branch)

test.each<[string, AutomationRule, string[]]>([
  [
    'a form event with a mail in a branch that leads back',
    { trigger_json: { eventType: 'form.sent' }, actions_json: [branch] },
    ['forms', 'email'],
  ],
  [
    'a form of its own',
    { process_form_id: '7', actionsJson: [null, { type: 'share_clip_to_target' }] },
    ['forms', 'clips'],
  ],
  ['tasks alone', { trigger_json: { eventType: 'task.created' }, actions_json: [{ type: 'create_task' }] }, []],
])('%s needs its applications', (_, rule, expected) => {
  expect(automationRequiredApps(rule)).toEqual(expected)
})

test('a word that only begins alike belongs to no application', () => {
  expect(['vault', 'formula.changed', 'constructor.x', 'vault.opened'].map(automationIntegrationApp)).toEqual([
    '',
    '',
    '',
    'vault',
  ])
})
