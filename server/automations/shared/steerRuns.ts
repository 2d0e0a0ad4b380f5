import type { ActionResult, RunReview } from '#common/automations/model/run.ts'
import { runGone } from '#server/automations/errors.ts'
import { keepRun, type RunRow, takeRun } from '#server/automations/queries.ts'
import { noteResult } from '#server/automations/runner/endRun.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import { repeatStep } from '#server/automations/runner/runByHand.ts'
import { endRuns } from '#server/automations/shared/endRuns.ts'
import type { Changing } from '#server/core/feature.ts'

// Whoever looks after a record sees to what rules do about it. That they may edit it has to be checked before.

async function take(c: Changing, record: string, id: string) {
  const run = await takeRun(c.queries, id)
  if (run?.workspace !== c.caller.workspace || run.doc.event.context.record_id !== record) throw runGone()
  return run
}

export async function retryRun(
  c: Changing,
  record: string,
  { run_id, ...place }: Pick<ActionResult, 'index' | 'stepPath'> & { run_id: string },
) {
  const run = await take(c, record, run_id)
  await repeatStep(c, run, await c.asSystem.get('AutomationRule', run.rule), place)
}

function noteReview(c: Changing, { doc }: RunRow, outcome: RunReview['outcome']) {
  if (doc.isHalted !== 'review') return
  doc.reviews = [...(doc.reviews ?? []), { outcome, by: c.caller.email, at: new Date().toISOString() }]
}

/** Lets a run go on that has been halted. It looks again at what it hangs on. */
export async function resumeRun(c: Changing, record: string, run_id: string) {
  const run = await take(c, record, run_id)
  const { doc } = run
  if (run.ended || !doc.isHalted) return
  noteReview(c, run, 'RESUMED')
  keepRun(c.queries, run, { status: 'WAITING', doc, due: new Date() })
  await c.start(runRules, { workspace: run.workspace })
}

/** Ends a run, with what it has asked of people. */
export async function stopRun(c: Changing, record: string, run_id: string) {
  const run = await take(c, record, run_id)
  if (run.ended) return
  await endRuns(c, { id: run_id })
  noteReview(c, run, 'ENDED')
  noteResult(run, { status: 'CANCELLED', message: 'Somebody has ended this.' })
  keepRun(c.queries, run, { status: 'CANCELLED', doc: { ...run.doc, at: null, isHalted: undefined } })
  await c.asSystem.renew('CrmRecord', record)
}
