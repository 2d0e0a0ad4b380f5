import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { textIn } from '#server/crm/offers/referrals/copy.ts'

// Whoever was recommended is the customer of the lead.
offerErasure({
  kind: 'PortalReferral',
  async find({ ids }, c) {
    const leads = await c.asSystem.list('CrmRecord', { query: { kind: 'LEAD', customer_id: ids }, limit: 10_000 })
    return { record_id: leads.map(({ id }) => id) }
  },
  empty: () => ({ name: ERASED_NAME }),
})

// Whom they have recommended is still known to have come by them.
const referredBy = (name: string) => textIn('en')('Referred by {0}', name)
offerErasure({
  kind: 'CrmRecord',
  async find({ ids }, c) {
    const referrals = await c.asSystem.list('PortalReferral', { query: { customer_id: ids }, limit: 10_000 })
    return { id: referrals.map(({ record_id }) => record_id) }
  },
  empty: ({ source }) => (source?.startsWith(referredBy('')) ? { source: referredBy(ERASED_NAME) } : {}),
})
