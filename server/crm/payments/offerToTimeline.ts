import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { offerActivity, type TimelinePart } from '#server/crm/records/shared/offerActivity.ts'

/** The newest payments of customers by one of their days. Whoever does not read the invoice hears nothing of them. */
async function findOrders(
  field: 'paid_at' | 'state_at',
  state: RecordOf<'PaymentOrder'>['state'][] | undefined,
  { customers, newest }: TimelinePart,
  c: Reading,
) {
  if (!customers.length) return []
  const query = { customer_id: customers.map(({ id }) => id), ...(state && { state }) }
  const where = [...newest.where.map(each => ({ ...each, field })), { field, texts: [''], isNot: true }]
  const orders = await c.asSystem.list('PaymentOrder', { query, where, sort: `-${field}`, limit: newest.limit })
  const id = orders.flatMap(({ resourceId }) => resourceId ?? [])
  const seen = id.length ? await c.list('CrmAccountingResource', { query: { id }, limit: id.length }) : []
  // Accounting may know the invoice no more: those who look after payments do.
  const left = orders.flatMap(order => (order.resourceId ? [] : order.id))
  const managed = left.length ? await c.list('PaymentOrder', { query: { id: left }, limit: left.length }) : []
  return orders.filter(order => [...seen, ...managed].some(({ id }) => id === (order.resourceId ?? order.id)))
}

const byCustomer = '' // no colleague has paid it, or got it back

offerActivity<'INVOICE_PAID'>({
  async read(part, c) {
    const orders = await findOrders('paid_at', undefined, part, c)
    return orders.map(({ id, paid_at, customer_id, amount, label, reference }) => ({
      id,
      created_date: paid_at!,
      created_by: byCustomer,
      about: customer_id!,
      amount,
      label,
      reference: reference ?? '',
      kind: 'INVOICE_PAID',
    }))
  },
})

offerActivity<'INVOICE_MONEY_BACK'>({
  async read(part, c) {
    const orders = await findOrders('state_at', ['REVERSED', 'REFUND_REQUESTED'], part, c)
    return orders.map(({ id, state, state_at, customer_id, amount, label }) => ({
      id: `${id} back`,
      created_date: state_at,
      created_by: byCustomer,
      about: customer_id!,
      amount,
      label,
      isRefund: state !== 'REVERSED',
      kind: 'INVOICE_MONEY_BACK',
    }))
  },
})
