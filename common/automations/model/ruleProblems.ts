import { eventOf } from '#common/automations/catalogue/events.ts'
import { scopeTypesForTrigger } from '#common/automations/catalogue/triggers.ts'
import { branchConditions, flattenActions } from '#common/automations/model/conditionGroups.ts'
import { availableConditionFields, conditionIssues } from '#common/automations/model/conditionRules.ts'
import { textIn } from '#common/automations/model/copy.ts'
import { automationOptionErrors } from '#common/automations/model/optionErrors.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { validateAutomationActions } from '#common/automations/model/validateActions.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { sayWords } from '#common/core/text/words.ts'

type Checked = Pick<
  AutomationRuleFields,
  'scope_type' | 'scope_id' | 'trigger_json' | 'conditions_json' | 'actions_json'
>

/** People tell steps apart by their names and codes. */
function* presentationProblems(actions: readonly AutomationAction[], language: Language) {
  const t = textIn(language)
  const taken = new Set<string>()
  for (const { presentation } of flattenActions(actions)) {
    if (!presentation) continue
    const code = presentation.code?.trim().toUpperCase()
    if (!presentation.name.trim()) yield t('Give the step a name.')
    if (!code) continue
    if (!/^[A-Z][\w.-]{0,39}$/.test(code))
      yield t(
        'A code begins with a Latin letter, as REVIEW_ORDER does, and has up to 40 letters, digits, dots or hyphens.',
      )
    if (taken.has(code)) yield t('Two steps have the code {0}.', code)
    taken.add(code)
  }
}

/** All that a rule still lacks, in the order in which people come to it. */
export function automationRuleProblems(rule: Checked, language: Language = 'en'): string[] {
  const t = textIn(language)
  const { scope_type, scope_id, trigger_json, conditions_json, actions_json } = rule
  const { eventType, filtersJson } = trigger_json
  if (!eventType) return [t('Choose what sets it off.')]
  const isPlaced = scopeTypesForTrigger(eventType).includes(scope_type) && (scope_type === 'WORKSPACE' || !!scope_id)
  const groups = [conditions_json ?? [], ...flattenActions(actions_json).map(action => branchConditions(action) ?? [])]
  const { allows } = eventOf(eventType) ?? {}
  const isOther = allows && flattenActions(actions_json).some(({ type }) => !allows[1].includes(type))
  return [
    ...(isPlaced ? [] : [t('Choose where it listens.')]),
    ...automationOptionErrors(eventType, { ...filtersJson }, language),
    ...conditionIssues(groups.flat(), availableConditionFields(eventType, filtersJson), language),
    ...(isOther ? [sayWords(allows[0], language)] : []),
    ...validateAutomationActions(actions_json, eventType, language).map(({ message }) => message),
    ...presentationProblems(actions_json, language),
  ]
}
