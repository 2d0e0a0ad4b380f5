import { keepRun, takeAwaiting } from '#server/automations/queries.ts'
import { isAt } from '#server/automations/runner/actionPaths.ts'
import { endRun, keepFailure, noteResult } from '#server/automations/runner/endRun.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import type { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** Whether a run waits for this answer. */
export const isAwaited = async (c: Changing, awaits: string) => !!(await takeAwaiting(c.queries, awaits))

interface Answer {
  isOver?: boolean
  /** What it was, if that ends the run. */
  message?: string
  /** Why there can be none. */
  problem?: Refusal
  /** The form that somebody has filled in for it. */
  response?: string | null
}

/** Lets the run go on that waits for this answer (`awaits`), or ends it there. Nothing happens if none does. */
export async function goOn(c: Changing, awaits: string, { isOver = false, message, problem, response }: Answer = {}) {
  const run = await takeAwaiting(c.queries, awaits)
  if (!run) return
  if (problem) return keepFailure(c, run, problem)
  if (isOver) {
    noteResult(run, { status: 'COMPLETED', message })
    return endRun(c, run, 'COMPLETED')
  }
  const { context } = run.doc.event
  const result = run.doc.at && !run.doc.isHalted && run.doc.results.find(isAt(run.doc.at))
  if (result) result.asks ??= awaits // runs that waited already did not note it
  if (response) context.later_response_ids = [...(context.later_response_ids ?? []), response]
  keepRun(c.queries, run, { status: 'WAITING', doc: run.doc, due: new Date() })
  await c.start(runRules, { workspace: run.workspace })
}
