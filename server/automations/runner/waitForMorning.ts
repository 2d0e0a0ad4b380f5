import { stepOf } from '#common/automations/catalogue/actions.ts'
import { isNight } from '#common/calendar/quietHours.ts'
import { addDays } from '#common/core/days.ts'
import { isOutdated } from '#common/core/isOutdated.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { keepRun, type RunRow } from '#server/automations/queries.ts'
import { actionAt } from '#server/automations/runner/actionPaths.ts'
import { noteResult } from '#server/automations/runner/endRun.ts'
import { readState } from '#server/automations/runner/findMove.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import type { Changing } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'

const MORNING = '08:00'

/** What follows at once on something late has no time of its own, and comes as late. */
export const isHoursLate = (due: number) => isOutdated(due) || undefined

/**
 * Lets the next step wait for the morning if it writes to a customer, comes hours late, as after an outage, and it is night by now. Answers
 * whether it does.
 */
export async function waitForMorning(c: Changing, run: RunRow) {
  const { doc, workspace } = run
  // What was due before a backup was put back does not leave at all.
  if (!doc.isHoursLate || doc.fromBackup) return false
  const action = doc.at && actionAt(doc.rule.actions_json, doc.at)
  if (!action || !stepOf(action.type)?.writesToCustomer) return false
  const timezone = await readTimeZone(c.queries, workspace)
  const { day, time } = clockIn(timezone, new Date())
  if (!isNight(time)) return false
  const due = instantIn(timezone, time < MORNING ? day : addDays(day, 1), MORNING)
  const { state, customer } = await readState(c, run)
  doc.state ??= state
  doc.customer ??= customer
  doc.isHalted = 'night'
  noteResult(run, {
    status: 'WAITING',
    message: 'This comes hours late, and it is night: the customer gets it in the morning.',
  })
  keepRun(c.queries, run, { status: 'WAITING', doc, due })
  await c.start(runRules, { workspace }, { after: due })
  return true
}
