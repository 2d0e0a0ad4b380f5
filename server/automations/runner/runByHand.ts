import { eventOf, isCrmEvent } from '#common/automations/catalogue/events.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { ActionResult, AutomationRunMode } from '#common/automations/model/run.ts'
import type { rerunAutomation, retryAutomationAction, runAutomationNow } from '#common/automations/runs/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { begunByPeople, ruleNotApproved, runNotOver, stepUncertain } from '#server/automations/errors.ts'
import { keepRun, type RunRow, storeRuns, takeRun } from '#server/automations/queries.ts'
import { readSteered } from '#server/automations/rules/saveRule.ts'
import { actionAt, correctStep, isAt, readPath } from '#server/automations/runner/actionPaths.ts'
import { goOnAfter, noteResult } from '#server/automations/runner/endRun.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import { openJudge } from '#server/automations/runner/openJudge.ts'
import { beginRun, type RunState } from '#server/automations/runner/runState.ts'
import { contextFor, newRun, ruleThen } from '#server/automations/runner/startRuns.ts'
import { taskContext } from '#server/automations/shared/taskContext.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** Starts a rule because somebody wants it to run now. Its conditions count, and what narrows its event down does not. */
export async function startByHand(
  c: Changing,
  rule: RecordOf<'AutomationRule'>,
  mode: AutomationRunMode,
  event: AutomationEvent,
  about: RunState['about'],
) {
  if (rule.approval_status !== 'APPROVED') throw ruleNotApproved()
  const judge = await openJudge(c, c.caller.workspace, event, [rule])
  const caused = {
    rule: ruleThen(rule),
    event,
    about,
    initiator: c.caller.email,
    rules: [],
    task: event.context.task_id,
  }
  const run = newRun(rule, mode, { ...beginRun(caused), ...judge(rule, { isFiltered: false }) })
  storeRuns(c.queries, c.caller.workspace, [run])
  await c.start(runRules, { workspace: c.caller.workspace })
  return { run_id: run.id }
}

export async function runNow({ rule_id, task_id }: InputOf<typeof runAutomationNow>, c: Changing) {
  const rule = await readSteered(c, rule_id)
  const task = task_id ? await c.get('Task', task_id) : undefined
  const context = task ? taskContext(task) : await contextFor(c, c.caller.workspace, rule)
  const event = { type: rule.event || 'manual.requested', actor: c.caller.email, context } as const
  return startByHand(c, rule, 'MANUAL', event, task && { kind: 'Task', id: task.id })
}

async function take(c: Changing, id: string) {
  const run = await takeRun(c.queries, id)
  if (!run || run.workspace !== c.caller.workspace) throw notFound()
  return { run, rule: await readSteered(c, run.rule) }
}

export async function rerun({ run_id }: InputOf<typeof rerunAutomation>, c: Changing) {
  const { run, rule } = await take(c, run_id)
  const { event, about } = run.doc
  if (eventOf(event.type)?.actsAs) throw begunByPeople()
  if (about) await c.get(about.kind, about.id)
  run.doc.isAnswered = true
  run.doc.refused = undefined // or it would go on beside the new one
  if (run.ended) keepRun(c.queries, run, run)
  return startByHand(c, rule, 'RERUN', { ...event, actor: c.caller.email }, about)
}

const bad = ['FAILED', 'BLOCKED', 'UNKNOWN']

export async function retry(
  { run_id, action_index, step_path, was_done }: InputOf<typeof retryAutomationAction>,
  c: Changing,
) {
  const { run, rule } = await take(c, run_id)
  if (run.doc.about) await c.get(run.doc.about.kind, run.doc.about.id)
  await repeatStep(c, run, rule, { index: action_index, stepPath: step_path, was_done })
  return { run_id }
}

export interface Repeated extends Pick<ActionResult, 'index' | 'stepPath'> {
  /** What somebody has found out, if nobody knew whether it was done. */
  was_done?: boolean
}

/** Does a step again that has failed, or lets the run go on after one that was done after all. */
export async function repeatStep(
  c: Changing,
  run: RunRow,
  rule: RecordOf<'AutomationRule'>,
  { was_done, ...place }: Repeated,
) {
  if (rule.approval_status !== 'APPROVED') throw ruleNotApproved()
  const { doc } = run
  if (!run.ended) throw runNotOver()
  const path = readPath(place)
  const result = path && doc.results.find(isAt(path))
  if (!result || !bad.includes(result.status) || !actionAt(doc.rule.actions_json, path)) throw notFound()
  if ((result.status === 'UNKNOWN') !== (was_done !== undefined)) throw stepUncertain()
  // Whoever has corrected an address or a list wants it to go there. Nothing is done that way with the rights of another, and what has
  // begun for a customer goes on by its version.
  const isCorrected = doc.rule.run_as_user_email === rule.run_as_user_email && !isCrmEvent(doc.event.type)
  if (!was_done && isCorrected) correctStep(doc.rule.actions_json, rule.actions_json, path)
  // A run that has stopped there goes on from there. Otherwise the rest has been done.
  doc.isRepeated = doc.results.at(-1) !== result
  doc.seenTo = doc.results.indexOf(result)
  doc.at = path
  doc.state = doc.customer = doc.fromBackup = undefined // they have seen the record
  doc.error = undefined
  doc.unseen = undefined
  if (was_done) {
    noteResult(run, { status: 'SUCCESS' })
    await goOnAfter(c, run)
  } else keepRun(c.queries, run, { status: 'PENDING', doc, due: new Date() })
  await c.start(runRules, { workspace: run.workspace })
}
