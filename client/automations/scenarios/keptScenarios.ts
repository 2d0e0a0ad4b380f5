import { usePreference } from '#client/core/device/usePreference.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import type { AutomationTestResult } from '#common/automations/trial/functions.ts'

/** So many are kept, of all rules together. */
const MOST = 20

/** What a rule was tried on. Only some take a task. */
export interface Scenario {
  preset_id: string
  preset_label: string
  task_id: string
  task_title: string
}
interface Kept extends Scenario {
  id: string
  created_at: string
  rule_id: string
  rule_name: string
}
interface ScenarioRun extends Kept {
  trigger_event: string
  success: boolean
  would_execute: boolean
  result: AutomationTestResult
}

const isKept = (entry: unknown): entry is Kept =>
  ['id', 'created_at', 'rule_id', 'preset_id', 'preset_label', 'task_id', 'task_title'].every(
    name => typeof Object(entry)[name] === 'string',
  )
const readCases = (stored: unknown) => (Array.isArray(stored) ? stored.filter(isKept) : [])
const readRuns = (stored: unknown) =>
  readCases(stored).filter((entry): entry is ScenarioRun => Array.isArray(Object(entry).result?.actionResults))

/** What the person has tried on this device, and what they keep to try it again. */
export function useKeptScenarios(workspaceId: string) {
  const place = `${workspaceId}:${getAccountId()}`
  const [cases, changeCases] = usePreference(`ririda:scenario-cases:${place}`, readCases)
  const [runs, changeRuns] = usePreference(`ririda:scenario-runs:${place}`, readRuns)
  const about = (kind: string, { id, name }: { id: string; name: string }) => ({
    id: `${kind}-${Date.now()}`,
    created_at: new Date().toISOString(),
    rule_id: id,
    rule_name: name,
  })
  return {
    cases,
    runs,
    keepCase: (rule: { id: string; name: string }, scenario: Scenario) =>
      changeCases(now => {
        const isSame = (kept: Kept) =>
          kept.rule_id === rule.id && kept.preset_id === scenario.preset_id && kept.task_id === scenario.task_id
        const others = now.filter(kept => !isSame(kept))
        return [{ ...about('scenario-case', rule), ...scenario }, ...others].slice(0, MOST)
      }),
    keepRun: (
      rule: { id: string; name: string; trigger_json: { eventType: string } },
      scenario: Scenario,
      result: AutomationTestResult,
    ) => {
      const { success, wouldExecute: would_execute } = result
      const run = { ...about('scenario-run', rule), ...scenario, trigger_event: rule.trigger_json.eventType }
      changeRuns(now => [{ ...run, success, would_execute, result }, ...now].slice(0, MOST))
    },
  }
}
