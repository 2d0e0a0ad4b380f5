import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// How much was promised stays, but not what a colleague has written about it.
offerErasure({
  kind: 'CrmPaymentPromise',
  async find({ ids }, c) {
    const records = await c.asSystem.list('CrmRecord', { query: { customer_id: ids }, limit: 10_000 })
    return { record_id: records.map(({ id }) => id) }
  },
  empty: () => ({ note: '' }),
})
