import { useState } from 'react'
import { testAutomationRule } from '#client/automations/trial/data.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import type { EventContext } from '#common/automations/model/event.ts'
import type { AutomationTestResult, TriedRule } from '#common/automations/trial/functions.ts'

export interface Sample {
  sample_task_id?: string
  sample_context?: EventContext
}

/** Asks what a rule would do. Once the rule or the sample has changed, the answer is about something else, and goes. */
export function useRuleTest(rule: TriedRule, sample: Sample) {
  const [answer, setAnswer] = useState<{ key: string; result?: AutomationTestResult; error?: string }>()
  const [isBusy, setIsBusy] = useState(false)
  const key = JSON.stringify([rule, sample])
  async function test() {
    setIsBusy(true)
    setAnswer(undefined)
    try {
      setAnswer({ key, result: (await testAutomationRule({ rule, ...sample })).result })
    } catch (failure) {
      setAnswer({ key, error: localizeUiError(failure) })
    }
    setIsBusy(false)
  }
  const { result, error } = answer?.key === key ? answer : {}
  return { result, error, isBusy, test }
}
