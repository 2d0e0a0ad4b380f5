import { cancelRuns, findAwaited, type RunsOf } from '#server/automations/queries.ts'
import { actionAt } from '#server/automations/runner/actionPaths.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'

/** Nobody need do any more what a step of this type has asked of them. */
export async function withdraw(c: Changing, type: string, asked: string) {
  const step = findStep(type)
  if (step && 'withdraw' in step) await step.withdraw?.(asked, c)
}

/** The same for all that these runs wait for. */
export async function withdrawAwaited(c: Changing, runs: RunsOf) {
  for (const { awaits, doc } of await findAwaited(c.queries, runs)) {
    // It may be asked once more what an earlier step has asked.
    const step = doc.results.find(({ asks }) => asks === awaits) ?? (doc.at && actionAt(doc.rule.actions_json, doc.at))
    if (step) await withdraw(c, step.type, awaits)
  }
}

/** With a rule, or with the record that they are about, end its runs, and what they have asked of people: nothing would come of their answers. */
export async function endRuns(c: Changing, runs: RunsOf) {
  await withdrawAwaited(c, runs)
  cancelRuns(c.queries, runs)
}
