import { isConditionGroup, normalizeConditionGroup } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction, ConditionGroup, ConditionMember } from '#common/automations/model/rule.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import { type AutomationSchedule, defaultAutomationSchedule } from '#common/automations/schedule.ts'

/** A rule while somebody writes it. */
export interface RuleDraft extends Omit<AutomationRuleFields, 'is_active' | 'conditions_json' | 'trigger_json'> {
  trigger: Pick<AutomationRuleFields['trigger_json'], 'eventType' | 'filtersJson'>
  /** Stays as it is while another event is chosen. */
  schedule: AutomationSchedule
  /** Without members, the rule always runs. */
  conditions: ConditionGroup
}

export const newAction = (type: string = 'notify_assignee'): AutomationAction => ({ type, params: {} })

/** What the editor begins with: an example of a rule, or nothing where a drawing beside it says what is to come. */
export const newDraft = (isEmbedded: boolean, run_as_user_email: string): RuleDraft => ({
  name: '',
  scope_type: 'WORKSPACE',
  scope_id: null,
  run_as_user_email,
  trigger: { eventType: isEmbedded ? '' : 'task.completed', filtersJson: {} },
  schedule: defaultAutomationSchedule(),
  conditions: { operator: 'AND', conditions: [] },
  actions_json: [newAction(isEmbedded ? '' : undefined)],
})

/** The conditions of a rule as a group, wherever they come from. */
export function toGroup(conditions: ConditionMember | null | undefined): ConditionGroup {
  if (!conditions || (isConditionGroup(conditions) && !conditions.conditions.length))
    return { operator: 'AND', conditions: [] }
  const known = normalizeConditionGroup(conditions)
  return isConditionGroup(known) ? known : { operator: 'AND', conditions: [known] }
}

/** The editor's form of a rule, or of the parts of one that a template or the assistant proposes. */
export function draftOf(rule: Partial<AutomationRuleFields>, start: RuleDraft): RuleDraft {
  const { trigger_json, conditions_json, is_active: _, ...fields } = rule
  return {
    ...start,
    ...fields,
    trigger: trigger_json
      ? { eventType: trigger_json.eventType, filtersJson: trigger_json.filtersJson ?? {} }
      : start.trigger,
    schedule: trigger_json?.schedule ? { ...start.schedule, ...trigger_json.schedule } : start.schedule,
    conditions: 'conditions_json' in rule ? toGroup(conditions_json) : start.conditions,
  }
}

/** What is saved of it, and tried. */
export function toRuleFields(draft: RuleDraft): Omit<AutomationRuleFields, 'is_active'> {
  const { trigger, schedule, conditions, ...fields } = draft
  return {
    ...fields,
    name: draft.name.trim(),
    scope_id: draft.scope_type === 'WORKSPACE' ? null : draft.scope_id,
    run_as_user_email: draft.run_as_user_email.trim(),
    trigger_json: trigger.eventType === 'schedule.due' ? { ...trigger, schedule } : trigger,
    conditions_json: conditions.conditions.length ? conditions : null,
  }
}

const LONGEST_NAME = 120

/** What a rule is called to which nobody gives a name. */
export const nameFromSentence = (sentence: string) => sentence.replace(/^if\s+/i, '').slice(0, LONGEST_NAME)
