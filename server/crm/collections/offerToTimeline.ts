import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'PAYMENT_PROMISED'>({
  async read({ records, newest }, c) {
    const promises = await c.asSystem.list('CrmPaymentPromise', {
      query: { record_id: records.map(({ id }) => id) },
      ...newest,
    })
    const ids = [...new Set(promises.map(({ resource_id }) => resource_id))]
    // Only those know of a promise who read the invoice too.
    const invoices = ids.length ? await c.list('CrmAccountingResource', { query: { id: ids }, limit: ids.length }) : []
    return promises.flatMap(({ id, created_date, created_by, record_id: about, resource_id, ...promise }) => {
      const invoice = invoices.find(each => each.id === resource_id)
      if (!invoice) return []
      return {
        id,
        created_date,
        created_by,
        about,
        kind: 'PAYMENT_PROMISED',
        amount: promise.amount,
        promisedOn: promise.promisedOn,
        state: promise.state,
        note: promise.note,
        currency: invoice.currency ?? '',
        amountUnit: invoice.amountUnit ?? '',
        number: invoice.number ?? null,
      }
    })
  },
})
