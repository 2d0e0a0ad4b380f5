import { eventOf } from '#common/automations/catalogue/events.ts'
import type { RunRow } from '#server/automations/queries.ts'
import { endRun, goOnWithout, haltRun, noteResult } from '#server/automations/runner/endRun.ts'
import { findMove } from '#server/automations/runner/findMove.ts'
import { lookAgain } from '#server/automations/runner/lookAgain.ts'
import { isStillMeant } from '#server/automations/shared/aboutRecords.ts'
import type { Changing } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'

interface Waiting {
  /** The time or answer has come for which its step has made it wait. */
  isWaiting: boolean
  /** That was all that its step was there for. */
  isAnswered: boolean
}

/** Whether the next step of a run is still meant to come, after all that people have done since it began. Else it ends, or waits for somebody. */
export async function mayGoOn(c: Changing, run: RunRow, person: Changing, { isWaiting, isAnswered }: Waiting) {
  const { doc, workspace } = run
  const { isEnrolled, isOnce } = eventOf(doc.event.type) ?? {}
  doc.isHalted = undefined
  const isMeant = () => isStillMeant(c.systemIn(workspace), doc.event)
  // It is over for whoever was enrolled and is not what they were.
  if (isEnrolled && !(await isMeant())) {
    await endRun(c, run, 'CANCELLED')
    return false
  }
  if (doc.isLate && !isWaiting) {
    doc.isLate = undefined
    haltRun(c, run, 'review', 'The time for this came while the record was archived.')
    return false
  }
  const isReviewed = doc.reviews?.some(({ outcome }) => outcome === 'RESUMED')
  if (isOnce && !isReviewed && !(await isMeant())) {
    haltRun(c, run, 'review', 'What this was meant for has changed since.')
    return false
  }
  if (!isWaiting && (await lookAgain(c.as(systemOf(workspace)), run, person, true))) return false
  // Whoever was asked before anything else has waited decides, or is asked anew.
  const move = isAnswered && !doc.state ? undefined : await findMove(c, run)
  if (!move) return true
  noteResult(run, { status: 'SKIPPED', message: move.message })
  await (move.isAlone ? goOnWithout(c, run) : endRun(c, run))
  return false
}
