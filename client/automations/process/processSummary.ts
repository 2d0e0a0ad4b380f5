import { entryFormOf, languageOf } from '#client/automations/process/publishedProcess.ts'
import { branchActions, branchConditions, isConditionGroup } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { textIn } from '#common/automations/process/copy.ts'
import type { PublishedProcess } from '#common/automations/process/functions.ts'
import { processDecisionFromConditions } from '#common/automations/process/processDecision.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** What happens in it, in the words of its steps: "Purchase request · above 1,000 Cem approves · Order it". */
export function processSummary(process: PublishedProcess) {
  const { rule } = process
  const language = languageOf(rule)
  const t = textIn(language)
  const words = { above: t('above'), below: t('below'), at_least: t('at least'), at_most: t('at most') }

  function wordsOf(action: AutomationAction): string[] {
    if (action.type !== 'branch') return typeof action.params.title === 'string' ? [action.params.title] : []
    const group = branchConditions(action)
    const decision = isConditionGroup(group) ? processDecisionFromConditions(group) : null
    const [first, ...others] = branchActions(action, 'then').flatMap(wordsOf)
    const limit = decision?.threshold != null && `${words[decision.kind]} ${formatNumber(decision.threshold, language)}`
    const then = first ? [[limit, first].filter(Boolean).join(' '), ...others] : []
    return [...then, ...branchActions(action, 'otherwise').flatMap(wordsOf)]
  }
  return joinFacts([entryFormOf(process)?.name, ...rule.actions_json.flatMap(wordsOf)])
}
