import type { TriggerFilters } from '#common/automations/catalogue/events.ts'
import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import { evaluateConditions } from '#common/automations/model/evaluateConditions.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import { factsOfEvent } from '#common/automations/model/factsOfEvent.ts'
import { openBudget } from '#common/automations/model/openBudget.ts'
import { passesFilters } from '#common/automations/model/passesFilters.ts'
import { firstChange } from '#common/automations/trial/firstChange.ts'
import type { SampleTask, SampleTaskFields, SampleTaskResult, TriedRule } from '#common/automations/trial/functions.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { Changed } from '#common/core/history.ts'

/** Whether a task, as it stands there, can be what such an event is about. */
function canHappen(eventType: string, { after, closed }: SampleTask, today: Day) {
  switch (eventType) {
    case 'task.completed':
      return closed
    case 'task.reopened':
      return !closed
    case 'task.overdue':
      return !closed && !!after.due_date && after.due_date < today
    case 'task.due_date_reached':
      return !closed && after.due_date === today
    case 'task.start_date_reached':
      return !closed && after.start_date === today
    default:
      return true
  }
}

type Field = keyof SampleTaskFields

const fieldOf: Readonly<Record<string, Field | undefined>> = {
  'task.status_changed': 'status',
  'task.priority_changed': 'priority',
  'task.type_changed': 'task_type',
  'task.due_date_changed': 'due_date',
  'task.start_date_changed': 'start_date',
  'task.assignee_changed': 'assignee_emails',
  'task.assignee_added': 'assignee_emails',
  'task.assignee_removed': 'assignee_emails',
  'task.follower_added': 'followers',
  'task.follower_removed': 'followers',
  'task.tag_changed': 'tags',
  'task.custom_field_changed': 'custom_fields_values',
}

/** What a field was before the event, where the person has not said so: whatever the rule waits for. */
function valueBefore(eventType: string, filters: TriggerFilters, today: Day): unknown {
  switch (eventType) {
    case 'task.status_changed':
      return filters.fromStatus || null
    case 'task.priority_changed':
      return filters.fromPriority || null
    case 'task.due_date_changed':
      return {
        empty: null,
        set: today,
        today,
        tomorrow: addDays(today, 1),
        overdue: addDays(today, -1),
        any: null,
      }[filters.fromDueState || 'any']
    case 'task.assignee_changed':
      return [filters.fromAssigneeEmail || (filters.fromAssigneeState === 'set' ? 'somebody@else' : '')].filter(Boolean)
    case 'task.custom_field_changed':
      return filters.fieldKey ? { [filters.fieldKey]: filters.fromValue ?? null } : {}
    default:
      return null
  }
}

function changesOf(
  eventType: string,
  filters: TriggerFilters,
  { before, after }: SampleTask,
  today: Day,
): Changed<'Task'> {
  const fields = [...new Set([...Object.keys(before), ...Object.keys(after)])] as Field[]
  const isSame = (field: Field) => JSON.stringify(before[field]) === JSON.stringify(after[field])
  const edited = fields.filter(field => !isSame(field)).map(field => [field, { from: before[field], to: after[field] }])
  const own = fieldOf[eventType]
  const changed: Record<string, { from: unknown; to: unknown }> = Object.fromEntries(edited)
  if (own && !changed[own]) {
    // The event has happened all the same: somebody has come, and whoever has left is still shown.
    const isLeft = eventType.endsWith('_removed')
    const now = own === 'tags' ? [filters.addedTag].filter(Boolean) : after[own]
    const then = own === 'tags' ? [filters.removedTag].filter(Boolean) : valueBefore(eventType, filters, today)
    changed[own] = isLeft ? { from: now, to: [] } : { from: then, to: now }
  }
  return changed as Changed<'Task'>
}

interface Around extends Omit<ConditionFacts, 'task' | 'context' | 'changed' | 'minutesInStatus'> {
  today: Day
  /** Where the rule listens. */
  place: { space_id?: string | null; list_id?: string | null }
}

/** Whether a rule would run for a task that nobody has, and what it would change first. */
export function judgeSample(
  rule: TriedRule,
  sample: SampleTask,
  { today, place, ...facts }: Around,
  budget = openBudget(),
): SampleTaskResult {
  const { trigger_json: trigger, conditions_json, actions_json } = rule
  const { eventType, filtersJson } = trigger
  if (!eventType || !canHappen(eventType, sample, today)) return { reason: 'event' }
  const task = { ...sample.after, ...place }
  const context = { ...place, task_id: 'sample', title: task.title, created_by: task.created_by }
  const changed = changesOf(eventType, filtersJson, sample, today)
  const event: AutomationEvent = { type: eventType, context, actor: facts.actor, changed, sources: [sample.source] }
  if (!passesFilters(trigger, event, facts)) return { reason: 'filter' }
  const known = { ...facts, task, changed, context, minutesInStatus: sample.statusMinutes }
  const isMet = evaluateConditions(conditions_json, factsOfEvent(known), budget)
  if (!isMet) return { reason: 'condition' }
  const [first] = actions_json
  const change = first && firstChange(first, { task, today, me: facts.me, actor: facts.actor ?? '' })
  return { reason: change?.error ? 'action' : 'matched', ...(change && { change }) }
}
