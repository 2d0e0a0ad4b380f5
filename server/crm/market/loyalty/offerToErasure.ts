import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

const empty = () => ({ evidence: '' })

offerErasure({ kind: 'CrmReward', find: ({ ids }) => ({ customer_id: ids }), empty })
// Who has referred somebody, and who that was, can both stand in what a colleague has written.
offerErasure({ kind: 'CrmReferral', find: ({ ids }) => ({ customer_id: ids }), empty })
offerErasure({
  kind: 'CrmReferral',
  async find({ ids }, c) {
    const leads = await c.asSystem.list('CrmRecord', { query: { kind: 'LEAD', customer_id: ids }, limit: 10_000 })
    return { lead_id: leads.map(({ id }) => id) }
  },
  empty,
})
