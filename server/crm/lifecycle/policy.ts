import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/lifecycle/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { holdReleased, policyChanged } from '#server/crm/lifecycle/errors.ts'
import { takeTurn } from '#server/crm/lifecycle/journal.ts'

/** The version that counts. */
export const findPolicy = async (c: Pick<Reading, 'list'>) =>
  (await c.list('CrmRetentionPolicy', { sort: '-revision', limit: 1 }))[0]

export async function saveRetentionPolicy(
  { revision, ...approved }: InputOf<typeof functions.saveRetentionPolicy>,
  c: Changing,
) {
  await takeTurn(c)
  if (revision !== ((await findPolicy(c))?.revision ?? 0)) throw policyChanged()
  return c.asSystem.create('CrmRetentionPolicy', { ...approved, revision: revision + 1 })
}

/** An erasure that has begun is over before a hold counts. */
export async function saveLegalHold(
  { hold_id, revision, customer_id = null, approvalReference }: InputOf<typeof functions.saveLegalHold>,
  c: Changing,
) {
  await takeTurn(c)
  if (!hold_id) {
    if (customer_id) await c.get('CrmCustomer', customer_id)
    return c.asSystem.create('CrmLegalHold', { customer_id, active: true, approvalReference })
  }
  return c.asSystem.update(
    'CrmLegalHold',
    hold_id,
    hold => {
      if (!hold.active) throw holdReleased()
      return { active: false, approvalReference }
    },
    revision,
  )
}
