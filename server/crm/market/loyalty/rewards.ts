import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/market/loyalty/functions.ts'
import type { CustomerLoyalty } from '#common/crm/market/loyalty/functions.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { changeCustomer } from '#server/crm/customers/shared/changeCustomer.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { countPoints } from '#server/crm/market/loyalty/countPoints.ts'
import { noProgram, rewardSettled, tooFewPoints } from '#server/crm/market/loyalty/errors.ts'

export async function readLoyalty({ customer_id }: { customer_id: string }, c: Reading): Promise<CustomerLoyalty> {
  const { policy, ...points } = await countPoints(await findProfileIds(customer_id, c.asSystem), c)
  return {
    ...points,
    available: !!policy?.enabled,
    canRedeem: await c.holds('CrmCustomer', customer_id, 'EDIT'),
    policyVersion: policy?.record_revision,
  }
}

export async function redeemPoints(
  { customer_id, points, reward, policyVersion }: InputOf<typeof functions.redeemPoints>,
  c: Changing,
) {
  const ids = await findProfileIds(customer_id, c.asSystem)
  await changeCustomer(ids[0]!, () => ({}), c) // two colleagues could spend the same points: whoever comes second waits here
  const { policy, availablePoints } = await countPoints(ids, c)
  if (!policy?.enabled) throw noProgram()
  if (policy.record_revision !== policyVersion) throw stale()
  if (points > availablePoints) throw tooFewPoints(availablePoints)
  return c.asSystem.create('CrmReward', { customer_id: ids[0]!, reward, points, state: 'RESERVED' })
}

export const settleReward = (
  { reward_id, revision, state, evidence }: InputOf<typeof functions.settleReward>,
  c: Changing,
) =>
  c.asSystem.update(
    'CrmReward',
    reward_id,
    now => {
      if (now.state !== 'RESERVED') throw rewardSettled()
      return { state, evidence, settled_by: c.caller.email, settled_at: new Date().toISOString() }
    },
    revision,
  )
