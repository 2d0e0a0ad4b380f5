import type { Changing } from '#server/core/feature.ts'
import { type ErasedCustomer, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

async function findAccounts({ ids }: ErasedCustomer, c: Changing) {
  const accounts = await c.asSystem.list('CrmServiceAccount', { query: { customer_id: ids }, limit: 10_000 })
  return { account_id: accounts.map(({ id }) => id) }
}

// What opens their account goes with it.
offerErasure({ kind: 'PanelSupportBinding', find: findAccounts })
offerErasure({ kind: 'PanelSupportGrant', find: findAccounts })
