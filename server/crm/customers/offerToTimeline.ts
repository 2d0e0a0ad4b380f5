import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'CUSTOMER_COMBINED' | 'CUSTOMER_SEPARATED'>({
  async read({ customers, newest }, c) {
    if (!customers.length) return []
    const query = { customer_ids: customers.map(({ id }) => id) }
    const operations = await c.list('CrmIdentityOperation', { query, ...newest })
    const sources = await c.list('CrmCustomer', { query: { id: operations.map(({ source_id }) => source_id) } })
    return operations.map(({ id, created_date, created_by, action, canonical_id: about, source_id, evidence }) => ({
      ...{ id, created_date, created_by, about, evidence },
      kind: action === 'MERGE' ? 'CUSTOMER_COMBINED' : 'CUSTOMER_SEPARATED',
      name: sources.find(each => each.id === source_id)?.name ?? '',
    }))
  },
})
