import '#server/automations/rules/copy.ts'
import { branchConditions, flattenActions, flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { isPattern } from '#common/automations/model/matchesPattern.ts'
import { automationRuleProblems } from '#common/automations/model/ruleProblems.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import { wrongInput } from '#server/core/errors.ts'

/** Refuses what no editor would save: it would fail each time, or never run. */
export function checkRule(rule: Omit<AutomationRuleFields, 'name' | 'run_as_user_email' | 'is_active'>) {
  const [problem] = automationRuleProblems(rule)
  if (problem) throw wrongInput(problem)
  const groups = [rule.conditions_json, ...flattenActions(rule.actions_json).map(branchConditions)]
  const patterns = groups.flatMap(flattenConditions).filter(({ op }) => op === 'matches_regex')
  const wrong = patterns.find(({ value }) => !isPattern(String(value)))
  if (wrong) throw wrongInput(`This regular expression means nothing, or takes too long: ${wrong.value}`)
}
