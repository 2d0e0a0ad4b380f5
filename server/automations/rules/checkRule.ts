import '#server/automations/rules/copy.ts'
import { branchConditions, flattenActions, flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { isPattern } from '#common/automations/model/matchesPattern.ts'
import { automationRuleProblems } from '#common/automations/model/ruleProblems.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import { upcomingRuns } from '#common/automations/schedule.ts'
import { readProgress } from '#server/automations/shared/readProgress.ts'
import { readWorkdays } from '#server/automations/shared/readWorkSchedule.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

const MOST_CONDITIONS = 200

/** Refuses what no editor would save: it would fail each time, or never run. Only a paused rule may still lack its place, or its time. */
export async function checkRule(
  rule: Omit<AutomationRuleFields, 'name' | 'run_as_user_email'> & { id?: string },
  c: Changing,
) {
  const { id, is_active, scope_id, trigger_json } = rule
  const [problem] = automationRuleProblems({ ...rule, scope_id: scope_id || (is_active ? null : 'later') })
  if (problem) throw wrongInput(problem)
  for (const { type, params } of is_active ? flattenActions(rule.actions_json) : []) {
    const step = findStep(type)
    if (step && 'check' in step) await step.check?.(params, c)
  }
  const schedule = trigger_json.eventType === 'schedule.due' && trigger_json.schedule
  const works = is_active && schedule ? await readWorkdays(c, c.caller.workspace, schedule) : undefined
  const progress = id && schedule ? await readProgress(c, id, schedule) : undefined
  if (is_active && schedule && !upcomingRuns(schedule, new Date(), 1, works, progress).length)
    throw wrongInput('This schedule has no time left at which it could run. Choose a later one.')
  const groups = [rule.conditions_json, ...flattenActions(rule.actions_json).map(branchConditions)]
  const conditions = groups.flatMap(flattenConditions)
  // They are judged while others wait for their change.
  if (conditions.length > MOST_CONDITIONS) throw wrongInput(`A rule can have up to ${MOST_CONDITIONS} conditions.`)
  const patterns = conditions.filter(({ op }) => op === 'matches_regex')
  const wrong = patterns.find(({ value }) => !isPattern(String(value)))
  if (wrong) throw wrongInput(`This regular expression means nothing, or takes too long: ${wrong.value}`)
}
