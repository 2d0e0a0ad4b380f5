import { isInTrash, takeAwaiting } from '#server/automations/queries.ts'
import { lookAgainAtAll, refuse } from '#server/automations/runner/lookAgain.ts'
import { goOn } from '#server/automations/shared/goOn.ts'
import type { Follower } from '#server/core/feature.ts'

/** Runs go on with what somebody has approved, and end with what they refuse, as long as that holds. */
export const followApprovals: Follower<'FormApproval'> = async (changes, c) => {
  for (const { id, action, changed } of changes) {
    const awaits = `approval ${id}`
    const { from, to } = changed.status ?? {}
    if (to === 'APPROVED') await goOn(c, awaits)
    // With what it is about, it may come back from Deleted items.
    if (action === 'deleted' && !(await isInTrash(c.queries, id))) await goOn(c, awaits, { isOver: true })
    if (from !== 'REJECTED' && to !== 'REJECTED') continue
    const [approval] = await c.asSystem.list('FormApproval', { query: { id } })
    if (!approval) continue
    const run = approval.status === 'REJECTED' ? await takeAwaiting(c.queries, awaits) : undefined
    if (run) await refuse(c, run, approval)
    if (approval.response_id) await lookAgainAtAll(c, approval.response_id)
  }
}
