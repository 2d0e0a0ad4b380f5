import type { Changing } from '#server/core/feature.ts'
import { type ErasedCustomer, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

/** Their accounts, but for what was theirs by mistake, or once, and is somebody else's now. */
async function findAccounts({ ids }: Pick<ErasedCustomer, 'ids'>, c: Changing) {
  const bindings = await c.asSystem.list('CrmAccountingBinding', { query: { customer_id: ids }, limit: 500 })
  const resource_id = bindings.map(binding => binding.resource_id)
  const current = resource_id.length
    ? await c.asSystem.list('CrmAccountingBinding', { query: { resource_id, retired: false }, limit: 500 })
    : []
  const others = current.filter(({ customer_id }) => !ids.includes(customer_id))
  return resource_id.filter(id => !others.some(other => other.resource_id === id))
}
const withoutName = () => ({ label: null })

// The books themselves stay, with numbers and amounts, but no longer say whose they are.
offerErasure({
  kind: 'CrmAccountingObservation',
  find: async (customer, c) => ({ account_id: await findAccounts(customer, c) }),
  empty: withoutName,
})
offerErasure({
  kind: 'CrmAccountingResource',
  find: async (customer, c) => ({ account_id: await findAccounts(customer, c) }),
  empty: withoutName,
})
// By this, what the accounting system says later comes without a name too.
offerErasure({
  kind: 'CrmAccountingBinding',
  find: ({ ids }) => ({ customer_id: ids }),
  empty: async ({ resource_id }, customer, c) => ({
    retired: true,
    ...((await findAccounts(customer, c)).includes(resource_id) && { isErased: true }),
  }),
})
