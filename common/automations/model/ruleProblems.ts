import { scopeTypesForTrigger } from '#common/automations/catalogue/triggers.ts'
import { branchConditions, flattenActions } from '#common/automations/model/conditionGroups.ts'
import { availableConditionFields, conditionIssues } from '#common/automations/model/conditionRules.ts'
import { textIn } from '#common/automations/model/copy.ts'
import { automationOptionErrors } from '#common/automations/model/optionErrors.ts'
import { validateAutomationActions } from '#common/automations/model/validateActions.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import type { Language } from '#common/core/text/language.ts'

type Checked = Pick<
  AutomationRuleFields,
  'scope_type' | 'scope_id' | 'trigger_json' | 'conditions_json' | 'actions_json'
>

/** All that a rule still lacks, in the order in which people come to it. */
export function automationRuleProblems(rule: Checked, language: Language = 'en'): string[] {
  const t = textIn(language)
  const { scope_type, scope_id, trigger_json, conditions_json, actions_json } = rule
  const { eventType, filtersJson } = trigger_json
  if (!eventType) return [t('Choose what sets it off.')]
  const isPlaced = scopeTypesForTrigger(eventType).includes(scope_type) && (scope_type === 'WORKSPACE' || !!scope_id)
  const groups = [conditions_json ?? [], ...flattenActions(actions_json).map(action => branchConditions(action) ?? [])]
  return [
    ...(isPlaced ? [] : [t('Choose where it listens.')]),
    ...automationOptionErrors(eventType, { ...filtersJson }, language),
    ...conditionIssues(groups.flat(), availableConditionFields(eventType, filtersJson), language),
    ...validateAutomationActions(actions_json, eventType, language).map(({ message }) => message),
  ]
}
