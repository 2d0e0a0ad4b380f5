import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

// People call a lead or a deal by its customer.
offerErasure({
  kind: 'CrmRecord',
  find: ({ ids }) => ({ customer_id: ids }),
  empty({ title }, customer) {
    const left = withoutNames(title, customer)
    return left === title ? {} : { title: left }
  },
})
