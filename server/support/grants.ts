import type { RecordOf } from '#common/core/records.ts'
import type { SupportActivity, SupportGrantState } from '#common/support/codes.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import type { Settings } from '#server/core/settings.ts'
import { accessSettled } from '#server/support/errors.ts'
import { openCase } from '#server/support/openCase.ts'
import { announceCase, settleForCustomer } from '#server/support/tellOfCase.ts'
import { note } from '#server/support/writeMessage.ts'

type Grant = RecordOf<'SupportAccessGrant'>

const activityOf: Record<Exclude<SupportGrantState, 'PENDING'>, SupportActivity> = {
  APPROVED: 'ACCESS_APPROVED',
  REJECTED: 'ACCESS_REJECTED',
  REVOKED: 'ACCESS_ENDED',
}

/** A grant, and its case for whoever may open that. */
export async function openGrant(c: Changing, id: string, settings: Settings) {
  const [grant] = await c.systemIn(PLATFORM).list('SupportAccessGrant', { query: { id } })
  if (!grant) throw notFound()
  return { grant, ...(await openCase(c, grant.case_id, settings)) }
}

/** What the customer says to a grant, or takes back. Staff have no say in it, not even in cases of their own. */
export async function settleGrant(c: Changing, id: string, status: keyof typeof activityOf, settings: Settings) {
  const { grant, record, isCustomer } = await openGrant(c, id, settings)
  if (!isCustomer) throw notFound()
  const expected = status === 'REVOKED' ? 'APPROVED' : 'PENDING'
  if (grant.status === status) return { id }
  if (grant.status !== expected) throw accessSettled()
  await settle(c, grant, status, { decided_by: c.caller.email, decided_at: new Date().toISOString() })
  await settleForCustomer(c, record)
  announceCase(c, record)
  return { id }
}

async function settle(
  c: Changing,
  { id, case_id }: Grant,
  status: keyof typeof activityOf,
  decision: Partial<Grant> = {},
) {
  await c.systemIn(PLATFORM).update('SupportAccessGrant', id, { status, ...decision })
  await note(c, case_id, { kind: 'SUPPORT_ACTIVITY', is_staff: false, activity: activityOf[status] })
}

/** Ends all that the customer has allowed or has not answered yet. */
export async function endGrants(c: Changing, case_id: string) {
  const query = { case_id, status: ['PENDING', 'APPROVED'] }
  const grants = await c.systemIn(PLATFORM).list('SupportAccessGrant', { query })
  for (const grant of grants) await settle(c, grant, 'REVOKED')
}
