import { joinWaitingJobs, takeInterrupted, takeNextCall, takeRun } from '#server/automations/queries.ts'
import { goOnWithout, keepFailure, noteResult } from '#server/automations/runner/endRun.ts'
import { askServices, callModels, callServices, runRules } from '#server/automations/runner/jobs.ts'
import { keepOutcome } from '#server/automations/runner/keepOutcome.ts'
import { findStep, type Outcome } from '#server/automations/shared/steps.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { report } from '#server/core/report.ts'

const TURN_MS = 20_000
const unclear = 'Nobody knows whether this was done.'

/** What was asked once is never asked again by itself: if nobody heard the answer, a person decides. */
export async function serveCalls(
  isLong: boolean,
  { workspace }: { workspace: string },
  { id, change, signal }: Working,
) {
  const own = isLong ? callModels : callServices
  const end = performance.now() + TURN_MS
  const inTurn = <Result>(work: (c: Changing) => Promise<Result>) =>
    change(async c => {
      await waitForTurn(c.queries, `automations of ${workspace}`)
      return work(c)
    })
  await inTurn(async c => {
    await joinWaitingJobs(c.queries, own, workspace)
    for (const run of await takeInterrupted(c.queries, id)) {
      noteResult(run, { status: 'UNKNOWN', message: unclear })
      await goOnWithout(c, run)
      await c.start(runRules, { workspace })
    }
  })
  while (true) {
    const run = await inTurn(c => takeNextCall(c.queries, workspace, id, isLong ? 'long' : 'waits'))
    const asked = run?.doc.call
    if (!run || !asked) return
    const step = findStep(asked.type)
    // What only answers is asked again.
    const mayBeDone = !!run.doc.fromBackup && !isLong
    let outcome: Outcome | undefined
    let failure: unknown
    try {
      if (step && 'call' in step && !mayBeDone)
        outcome = (await step.call(asked.request, { workspace, change, signal })) ?? {}
    } catch (error) {
      failure = error
      if (!(error instanceof Refusal)) report(`Asking a service for the rule ${run.rule} failed:`, error)
    }
    await inTurn(async c => {
      const current = await takeRun(c.queries, run.id)
      if (!current || current.ended) return // its rule was deleted meanwhile
      current.doc.call = undefined
      if (outcome) await keepOutcome(c, current, outcome)
      else if (failure instanceof Refusal) await keepFailure(c, current, failure)
      else {
        const message = mayBeDone ? unclear : 'The service has given no clear answer.'
        noteResult(current, { status: 'UNKNOWN', message })
        await goOnWithout(c, current)
      }
      await c.start(runRules, { workspace })
    })
    if (performance.now() > end) return change(c => askServices(c, workspace, isLong))
  }
}
