import { textIn } from '#client/automations/runs/copy.ts'
import { type AdviceTone, automationRunStatusLabel } from '#common/automations/advice/automationRunStatusLabel.ts'
import { isActionType } from '#common/automations/catalogue/actions.ts'
import { branchConditions, isConditionGroup } from '#common/automations/model/conditionGroups.ts'
import type { ActionResult, AutomationRun } from '#common/automations/model/run.ts'
import { eventTitle } from '#common/automations/runs/eventTitle.ts'
import { describeAutomationAction } from '#common/automations/sentences/describeAutomationAction.ts'
import { conditionClause } from '#common/automations/sentences/describeAutomationCondition.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import type { Language } from '#common/core/text/language.ts'

/** These need somebody, if nothing has come of it since. */
export const isBad = ({ status }: Pick<ActionResult, 'status'>) => ['FAILED', 'BLOCKED', 'UNKNOWN'].includes(status)

/** What this run should have done is still missing. */
export const hasFailed = (run: AutomationRun) => isBad(run) && !run.was_rerun

/** How a run has begun. */
export function runModeBadge(mode: string | null | undefined, language: Language): { label: string; tone: AdviceTone } {
  const t = textIn(language)
  switch (mode?.toUpperCase()) {
    case 'EVENT':
      return { label: t('Live event'), tone: 'info' }
    case 'MANUAL':
      return { label: t('Run now'), tone: 'info' }
    case 'TEST':
      return { label: t('Test'), tone: 'warning' }
    case 'DELAY':
      return { label: t('Delayed step'), tone: 'info' }
    case 'RERUN':
      return { label: t('Rerun'), tone: 'info' }
    default:
      return { label: mode?.toUpperCase() || t('Run'), tone: 'muted' }
  }
}

export function describeResult(
  { type, asked, ...result }: ActionResult,
  language: Language,
  names: AutomationNameMaps,
) {
  if (!isActionType(type)) return type
  const params = asked ? { ...result.params, email: asked } : result.params
  // What follows from it has results of its own.
  const group = type === 'branch' && branchConditions({ type, params })
  if (group && isConditionGroup(group))
    return textIn(language)('check whether {0}', conditionClause(group, language, names))
  return describeAutomationAction({ type, params }, language, undefined, names)
}

/** What a run was about, or else what it has done. */
export function runHeadline(run: AutomationRun, language: Language, names: AutomationNameMaps) {
  const { trigger_json, affected_entities_json, action_results_json, status } = run
  const title = eventTitle(trigger_json.context_json) ?? affected_entities_json.find(({ label }) => label)?.label
  const [first] = action_results_json
  return title || (first ? describeResult(first, language, names) : automationRunStatusLabel(status, language).label)
}

export function actionResultCounts({ action_results_json: results }: Pick<AutomationRun, 'action_results_json'>) {
  const failed = results.filter(isBad).length
  return { total: results.length, failed, succeeded: results.filter(({ status }) => status === 'SUCCESS').length }
}
