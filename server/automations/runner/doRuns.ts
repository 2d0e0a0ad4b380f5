import {
  forgetRun,
  joinWaitingJobs,
  keepRun,
  takeNextRun,
  takeRun,
  takeUncounted,
} from '#server/automations/queries.ts'
import { doStep } from '#server/automations/runner/doStep.ts'
import { endRun, keepFailure } from '#server/automations/runner/endRun.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import { openPersonOf } from '#server/automations/runner/openPersonOf.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'

/** So long a workspace has its turn while others wait. */
const TURN_MS = 500

/** Does what the rules of a workspace have to do now, one step after the other. */
export async function doRuns({ workspace }: { workspace: string }, { change }: Working, address: string) {
  const end = performance.now() + TURN_MS
  await change(c => joinWaitingJobs(c.queries, runRules, workspace))
  while (await doNext(workspace, change, address)) {
    if (performance.now() < end) continue
    await change(c => c.start(runRules, { workspace }))
    return
  }
}

/** Each step is stored together with the place that the run has got to, so that nothing is done twice or left out. */
async function doNext(workspace: string, change: Working['change'], address: string) {
  let taken: string | undefined
  try {
    return await change(async c => {
      await waitForTurn(c.queries, `automations of ${workspace}`)
      const run = await takeNextRun(c.queries, workspace)
      taken = run?.id
      if (run) await doStep(c, run, address)
      return !!run || (await countSettled(c, workspace))
    })
  } catch (error) {
    const id = taken
    if (!id) throw error
    // Nothing of the step is left. What comes after it is done all the same.
    return change(async c => {
      await waitForTurn(c.queries, `automations of ${workspace}`)
      const run = await takeRun(c.queries, id)
      if (run?.doc.at) await keepFailure(c, run, error)
      return true
    })
  }
}

const MOST_AT_ONCE = 200

/** Those that were over as soon as they were caused. People read of them what the rule's person may know. */
async function countSettled(c: Changing, workspace: string) {
  const runs = await takeUncounted(c.queries, workspace, MOST_AT_ONCE)
  const personOf = openPersonOf(c, workspace)
  for (const run of runs) {
    const person = await personOf(run)
    const { about } = run.doc
    const isHeard = !about || (person && (await person.list(about.kind, { query: { id: about.id } })).length)
    if (!isHeard) forgetRun(c.queries, run.id)
    else if (run.status === 'BLOCKED') await endRun(c, run, 'BLOCKED')
    else keepRun(c.queries, run, run)
  }
  return runs.length === MOST_AT_ONCE
}
