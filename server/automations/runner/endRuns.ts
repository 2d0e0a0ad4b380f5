import { cancelRuns, findAwaited } from '#server/automations/queries.ts'
import { actionAt } from '#server/automations/runner/actionPaths.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'

/** With a rule end its runs, and what they have asked of people: nothing would come of their answers. */
export async function endRuns(c: Changing, rule: string) {
  const waiting = await findAwaited(c.queries, rule)
  cancelRuns(c.queries, rule)
  for (const { awaits, doc } of waiting) {
    const step = findStep((doc.at && actionAt(doc.rule.actions_json, doc.at)?.type) || '')
    if (step && 'withdraw' in step) await step.withdraw?.(awaits, c)
  }
}
