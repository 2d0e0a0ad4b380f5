import type { Changing } from '#server/core/feature.ts'
import { beginNextStep } from '#server/forms/workflow/approvals.ts'
import { renewReaders } from '#server/forms/workflow/readers.ts'
import { settleWithdrawn } from '#server/forms/workflow/tell.ts'

/** Nobody waits any more for what somebody was asked to approve. */
export async function withdrawApproval(c: Changing, id: string) {
  const [approval] = await c.asSystem.list('FormApproval', { query: { id, status: ['QUEUED', 'PENDING'] } })
  if (!approval) return
  await c.asSystem.remove('FormApproval', id)
  await settleWithdrawn(c, approval.reviewer_email, id)
  const { response_id, status } = approval
  if (!response_id) return
  await renewReaders(c, response_id)
  // After a correction others may wait for their turn behind this one.
  const query = { response_id, status: ['PENDING', 'REJECTED'] }
  const isLast = status === 'PENDING' && !(await c.asSystem.list('FormApproval', { query, limit: 1 })).length
  if (isLast) await beginNextStep(c, response_id)
}

/** The same for a whole form. */
export async function withdrawRequest(c: Changing, id: string) {
  const [request] = await c.asSystem.list('FormAssignment', { query: { id, status: 'PENDING' } })
  if (!request) return
  await c.asSystem.update('FormAssignment', id, { status: 'CANCELLED' })
  await settleWithdrawn(c, request.assignee_email, id)
}
