import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// Where somebody was visited says where they live or work.
offerErasure({
  kind: 'CrmFieldVisit',
  async find({ ids }, c) {
    const records = await c.asSystem.list('CrmRecord', { query: { customer_id: ids }, limit: 10_000 })
    return { record_id: records.map(({ id }) => id) }
  },
  empty: () => ({ location: null }),
})
