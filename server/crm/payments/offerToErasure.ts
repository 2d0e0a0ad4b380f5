import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

// An invoice without a number is called here as accounting calls it: that can be by whoever has to pay it.
offerErasure({
  kind: 'PaymentOrder',
  find: ({ ids }) => ({ customer_id: ids }),
  async lookUp(orders, _customer, c) {
    const id = orders.flatMap(({ resourceId }) => resourceId ?? [])
    return id.length ? c.asSystem.list('CrmAccountingResource', { query: { id }, limit: id.length }) : []
  },
  empty({ label, resourceId }, customer, _c, invoices) {
    const invoice = invoices.find(({ id }) => id === resourceId)
    // Accounting may know the invoice no more.
    const left = invoice ? invoice.number || invoice.externalId : withoutNames(label, customer, 500)
    return left === label ? {} : { label: left }
  },
})
