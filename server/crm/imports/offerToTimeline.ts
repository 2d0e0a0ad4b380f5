import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'SOURCE_EVENT'>({
  async read({ customers, newest }, c) {
    if (!customers.length) return []
    const query = { customer_id: customers.map(({ id }) => id) }
    const events = await c.list('CrmSourceEvent', { query, ...newest })
    return events.map(({ id, created_date, created_by, customer_id: about, source, event_type, summary, details }) => ({
      id,
      created_date,
      created_by,
      about,
      source,
      event_type,
      summary,
      details,
      kind: 'SOURCE_EVENT',
    }))
  },
})
