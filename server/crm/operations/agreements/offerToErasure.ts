import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

// People call a service account by its customer.
offerErasure({
  kind: 'CrmServiceAccount',
  find: ({ ids }) => ({ customer_id: ids }),
  empty({ name }, customer) {
    const left = withoutNames(name, customer)
    return left === name ? {} : { name: left }
  },
})
