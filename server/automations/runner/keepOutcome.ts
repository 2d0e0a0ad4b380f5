import { keepRun, type RunRow } from '#server/automations/queries.ts'
import { actionAt } from '#server/automations/runner/actionPaths.ts'
import { endRun, goOnAfter, noteResult, takeWay } from '#server/automations/runner/endRun.ts'
import { readState } from '#server/automations/runner/findMove.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import type { Outcome } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'

/** Notes what a step has done, and when the next one can begin. */
export async function keepOutcome(c: Changing, run: RunRow, outcome: Outcome) {
  const { message, asked, affected = [], task, answer, until, awaits, asks = awaits, isOver, way } = outcome
  const { doc } = run
  const step = doc.at?.join('.')
  doc.affected.push(...affected.map(each => ({ ...each, step })))
  if (task !== undefined) doc.task = task
  const { id } = (doc.at && actionAt(doc.rule.actions_json, doc.at)) ?? {}
  if (task && id) doc.made = { ...doc.made, [id]: task }
  if (answer) doc.answer = answer
  if (until || awaits) {
    const { state, customer } = await readState(c, run)
    doc.customer ??= customer
    // Where people are asked, they decide. What waits for a task may wait for the one whose status it has heard of.
    if (until && (!awaits || doc.event.context.record_id)) doc.state ??= state
    if (!until || until > new Date()) doc.fromBackup = undefined
    noteResult(run, { status: 'WAITING', message, asked, asks })
    keepRun(c.queries, run, { status: 'WAITING', doc, due: until, awaits })
    if (until) await c.start(runRules, { workspace: run.workspace }, { after: until })
    return
  }
  noteResult(run, { status: 'SUCCESS', message, ...(asked && { asked, asks }) })
  if (isOver) await endRun(c, run, 'COMPLETED')
  else if (way) await takeWay(c, run, way)
  else await goOnAfter(c, run)
}
