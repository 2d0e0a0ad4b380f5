import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/market/loyalty/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { leadReferred, ownReferral } from '#server/crm/market/loyalty/errors.ts'
import { saveKnown } from '#server/crm/market/saveKnown.ts'
import { checkCustomer } from '#server/crm/records/shared/changeRecord.ts'

/** Each lead was referred once, whoever says so: a colleague or the customer's own page. */
export async function noteReferral({ revision, ...referral }: InputOf<typeof functions.noteReferral>, c: Changing) {
  const { lead_id, customer_id } = referral
  const lead = await c.get('CrmRecord', lead_id)
  if (lead.kind !== 'LEAD') throw wrongInput('Choose a lead.')
  await checkCustomer(customer_id, c)
  if ((await findProfileIds(customer_id, c.asSystem)).includes(lead.customer_id)) throw ownReferral()
  await waitForTurn(c.queries, `referral ${lead_id}`)
  const [known] = await c.asSystem.list('CrmReferral', { query: { lead_id }, limit: 1 })
  if (!known && (await c.asSystem.list('PortalReferral', { query: { record_id: lead_id }, limit: 1 })).length)
    throw leadReferred()
  return saveKnown('CrmReferral', known, referral, revision, c)
}
