import { cancelRuns, findAwaited, type RunsOf } from '#server/automations/queries.ts'
import { actionAt } from '#server/automations/runner/actionPaths.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'

/** With a rule, or with the record that they are about, end its runs, and what they have asked of people: nothing would come of their answers. */
export async function endRuns(c: Changing, runs: RunsOf) {
  const waiting = await findAwaited(c.queries, runs)
  cancelRuns(c.queries, runs)
  for (const { awaits, doc } of waiting) {
    const step = findStep((doc.at && actionAt(doc.rule.actions_json, doc.at)?.type) || '')
    if (step && 'withdraw' in step) await step.withdraw?.(awaits, c)
  }
}
