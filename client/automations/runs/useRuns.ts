import { listAutomationRuns } from '#client/automations/runs/data.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'

/** The newest runs of a rule, read again whenever something happens in one. */
export const useRuns = (rule_id: string) =>
  useAnswer(
    () => listAutomationRuns({ rule_id, __fresh: true }),
    ({ entity, id }) => entity === 'AutomationRun' && (!id || id.startsWith(rule_id)),
  )
