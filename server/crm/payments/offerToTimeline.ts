import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'INVOICE_PAID'>({
  async read({ customers, newest }, c) {
    if (!customers.length) return []
    const query = { customer_id: customers.map(({ id }) => id) }
    const field = 'paid_at' as const
    const where = [...newest.where.map(each => ({ ...each, field })), { field, texts: [''], isNot: true }]
    const orders = await c.asSystem.list('PaymentOrder', { query, where, sort: '-paid_at', limit: newest.limit })
    // Whoever does not read the invoice hears nothing of its payment.
    const id = orders.flatMap(({ resourceId }) => resourceId ?? [])
    const seen = id.length ? await c.list('CrmAccountingResource', { query: { id }, limit: id.length }) : []
    return orders
      .filter(({ resourceId }) => seen.some(({ id }) => id === resourceId))
      .map(({ id, paid_at, created_by, customer_id: about, amount, label, reference }) => ({
        id,
        created_date: paid_at!,
        created_by,
        about: about!,
        amount,
        label,
        reference: reference ?? '',
        kind: 'INVOICE_PAID',
      }))
  },
})
