import type { Changing } from '#server/core/feature.ts'
import { type ErasedCustomer, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

async function findAccounts({ ids }: Pick<ErasedCustomer, 'ids'>, c: Changing) {
  const bindings = await c.asSystem.list('CrmAccountingBinding', { query: { customer_id: ids }, limit: 500 })
  return bindings.map(({ resource_id }) => resource_id)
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
  empty: () => ({ retired: true, isErased: true }),
})
