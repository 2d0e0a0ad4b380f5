import { wakeAwaiting } from '#server/automations/queries.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import type { Changing } from '#server/core/feature.ts'

/** Lets all runs go on that wait for one of these. */
export async function goOnAll(c: Changing, awaits: string[]) {
  if (!awaits.length) return
  const woken = await wakeAwaiting(c.queries, awaits)
  for (const workspace of new Set(woken.map(run => run.workspace))) await c.start(runRules, { workspace })
}
