import { expect, test } from 'vitest'
import type { AutomationEventType, TriggerFilters } from '#common/automations/catalogue/events.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import { passesFilters } from '#common/automations/model/passesFilters.ts'

const facts = {
  now: new Date('2026-12-25T22:00:00Z'),
  timeZone: 'Asia/Tehran',
  statuses: [{ value: 'qa', name: 'Review' }],
}

test.each<[AutomationEventType, TriggerFilters, Partial<AutomationEvent>, boolean]>([
  ['task.status_changed', { toStatus: 'Review' }, { changed: { status: { from: 'todo', to: 'qa' } } }, true],
  ['task.status_changed', { fromStatus: 'qa' }, { changed: { status: { from: 'todo', to: 'qa' } } }, false],
  [
    'task.priority_changed',
    { toPriority: 'High', fromPriority: '' },
    { changed: { priority: { from: null, to: 'high' } } },
    true,
  ],
  ['task.created', { creationSources: ['form'] }, {}, false],
  [
    'task.assignee_changed',
    { fromAssigneeState: 'empty', toAssigneeState: 'set' },
    { changed: { assignee_emails: { from: null, to: ['a@b.c'] } } },
    true,
  ],
  [
    'task.assignee_added',
    { memberEmail: 'A@b.c' },
    { changed: { assignee_emails: { from: ['a@b.c'], to: ['a@b.c', 'd@b.c'] } } },
    false,
  ],
  [
    'task.tag_changed',
    { addedTag: 'Handoff' },
    { changed: { tags: { from: ['x'], to: ['x', { name: 'handoff' }] } } },
    true,
  ],
  // It is the day after already where the workspace is.
  [
    'task.due_date_changed',
    { toDueState: 'overdue' },
    { changed: { due_date: { from: null, to: '2026-12-25' } } },
    true,
  ],
  [
    'task.custom_field_changed',
    { fieldKey: 'size', toValue: 3 },
    { changed: { custom_fields_values: { from: { size: 2 }, to: { size: '3' } } } },
    true,
  ],
  [
    'task.custom_field_changed',
    { fieldKey: 'size' },
    { changed: { custom_fields_values: { from: { size: 2 }, to: { size: 2, x: 1 } } } },
    false,
  ],
  ['chat.message_sent', { channelId: 'news' }, { context: { channel_id: 'talk' } }, false],
  [
    'form.submitted',
    { formId: 'f', assigneeEmail: 'a@b.c' },
    { context: { form_id: 'f', member_email: 'a@b.c' } },
    true,
  ],
])('%s, narrowed down to %j, hears %j: %s', (type, filtersJson, event, isHeard) => {
  const whole = { type, actor: null, context: {}, ...event }
  expect(passesFilters({ eventType: type, filtersJson }, whole, facts)).toBe(isHeard)
})
