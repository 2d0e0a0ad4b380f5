import type { AutomationEventType, TriggerFilters } from '#common/automations/catalogue/events.ts'
import type { AutomationAction, AutomationTrigger, ConditionGroup, ScopeType } from '#common/automations/model/rule.ts'
import { textIn } from '#common/automations/packs/copy.ts'
import type { Language } from '#common/core/text/language.ts'

export const PACK_TEAMS = ['Operations', 'Engineering', 'Support', 'Product'] as const
export type PackTeam = (typeof PACK_TEAMS)[number]

/** A rule before it belongs to a workspace. */
export interface PackRule {
  /** Where it listens. Built-in ones do so in the whole workspace, and what was kept long ago doesn't say. */
  scopeType?: ScopeType
  scopeId?: string | null
  name: string
  triggerJson: AutomationTrigger
  conditionsJson: ConditionGroup | null
  actionsJson: AutomationAction[]
}

const rule = (
  name: string,
  event: AutomationEventType | [AutomationEventType, TriggerFilters],
  where: Record<string, string> | null,
  actions: Record<string, Record<string, unknown>>,
): PackRule => {
  const [eventType, filtersJson] = typeof event === 'string' ? [event, {}] : event
  const conditions = Object.entries(where ?? {}).map(([field, value]) => ({ field, op: 'is', value }))
  return {
    name,
    triggerJson: { eventType, filtersJson },
    conditionsJson: where && { operator: 'AND', conditions },
    actionsJson: Object.entries(actions).map(([type, params]) => ({ type, params })),
  }
}
const lines = (...texts: string[]) => texts.join('\n')

/** Rules that suit each other, for whoever does not want to begin with an empty page. */
export function builtInAutomationPacks(language: Language = 'en') {
  const t = textIn(language)
  return [
    {
      id: 'ops-handoff',
      name: t('Operations Handoff Pack'),
      team: 'Operations',
      description: t('Covers due-date hygiene, overdue escalation, and done-stage handoff follow-ups.'),
      rules: [
        rule('Completed -> due today', 'task.completed', null, { set_due_date_today: {} }),
        rule(
          'High priority overdue alert',
          'task.overdue',
          { priority: 'High' },
          { notify_assignee: {}, notify_followers: {} },
        ),
        rule('Done handoff pack', 'task.completed', null, {
          add_multiple_tags: { tagsText: lines('handoff', 'completed') },
          create_multiple_subtasks: {
            titlesText: lines('Share final update', 'Notify stakeholder', 'Archive source files'),
          },
        }),
        rule('Subtask completion follow-up', 'task.subtask_completed', null, {
          notify_creator: {},
          add_comment: { comment: 'Automation: a subtask was completed for {{task.title}} on {{today}}.' },
        }),
        rule('Archive clean-up', 'task.archived', null, {
          notify_followers: {},
          add_comment: { comment: 'Automation: {{task.title}} was archived on {{today}}.' },
        }),
      ],
    },
    {
      id: 'eng-triage',
      name: t('Engineering Triage Pack'),
      team: 'Engineering',
      description: t('Escalates bugs, adds triage structure, and turns checklist progress into real follow-up work.'),
      rules: [
        rule(
          'Bug comment escalator',
          'task.comment_created',
          { task_type: 'Bug' },
          {
            set_priority: { priority: 'High' },
            add_comment: { comment: 'Automation: new bug discussion needs attention.' },
          },
        ),
        rule(
          'Bug triage escalator',
          ['task.priority_changed', { toPriority: 'Urgent' }],
          { task_type: 'Bug' },
          {
            add_multiple_tags: { tagsText: lines('bug', 'triage', 'urgent') },
            create_multiple_subtasks: { titlesText: lines('Reproduce issue', 'Collect logs', 'Prepare fix plan') },
          },
        ),
        rule('Mention handoff alert', 'task.comment_mentioned', null, {
          notify_followers: {},
          add_comment: { comment: 'Automation: a new mention was added on {{task.title}}.' },
        }),
        rule(
          'Checklist completion follow-up',
          'task.checklist_item_completed',
          { task_type: 'Bug' },
          {
            add_comment: { comment: 'Checklist progress logged for {{task.title}} on {{today}}.' },
          },
        ),
        rule(
          'Urgent assignment handoff',
          ['task.assignee_changed', { fromAssigneeState: 'empty', toAssigneeState: 'set' }],
          { priority: 'Urgent' },
          {
            notify_creator: {},
            add_comment: { comment: 'Automation: urgent task {{task.title}} has a new owner.' },
          },
        ),
      ],
    },
    {
      id: 'support-sla',
      name: t('Support SLA Pack'),
      team: 'Support',
      description: t('Keeps overdue requests visible and helps agents follow up consistently.'),
      rules: [
        rule(
          'Support SLA follow-up',
          'task.overdue',
          { task_type: 'Request' },
          {
            notify_assignee: {},
            add_comment: { comment: 'Automation: this request is overdue. Please update the customer today.' },
          },
        ),
        rule(
          'Due date restored from empty',
          ['task.due_date_changed', { fromDueState: 'empty', toDueState: 'set' }],
          { task_type: 'Request' },
          { add_comment: { comment: 'Due date restored for {{task.title}}.' } },
        ),
        rule(
          'Escalate after 2 hours overdue',
          'task.overdue',
          { priority: 'High' },
          {
            wait_hours: { hours: 2 },
            notify_followers: {},
          },
        ),
        rule(
          'Restore triage',
          'task.unarchived',
          { task_type: 'Request' },
          {
            notify_creator: {},
            create_subtask: { title: t('Review restored task {0}', '{{task.title}}') },
          },
        ),
      ],
    },
    {
      id: 'product-review',
      name: t('Product Review Pack'),
      team: 'Product',
      description: t('Adds review structure, checklist coverage, and delayed follow-up for approval flow.'),
      rules: [
        rule('Product review pack', ['task.status_changed', { toStatus: 'Review' }], null, {
          add_multiple_tags: { tagsText: lines('review', 'product') },
          create_checklist_bundle: {
            title: t('Product QA'),
            itemsText: lines('Check acceptance criteria', 'Review copy and labels', 'Confirm release notes'),
          },
        }),
        rule(
          'Review delayed follow-up',
          ['task.status_changed', { fromStatus: 'Review', toStatus: 'Completed' }],
          null,
          {
            wait_until_tomorrow_8: {},
            notify_creator: {},
          },
        ),
        rule(
          'Review checklist progress note',
          'task.checklist_item_completed',
          { status: 'Review' },
          {
            add_comment: { comment: 'Checklist progress captured for {{task.title}}.' },
          },
        ),
        rule('Tag handoff route', ['task.tag_changed', { addedTag: 'handoff' }], null, {
          notify_assignee: {},
          add_comment: { comment: 'Automation: handoff tag added to {{task.title}}.' },
        }),
      ],
    },
  ] as const satisfies readonly { id: string; name: string; team: PackTeam; description: string; rules: PackRule[] }[]
}
export type BuiltInPack = ReturnType<typeof builtInAutomationPacks>[number]
export type BuiltInPackId = BuiltInPack['id']
