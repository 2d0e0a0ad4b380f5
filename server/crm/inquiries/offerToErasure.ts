import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { ERASED_ADDRESS, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

const MOST_LETTERS = 5000

// What they have written on the website stands beside the record, and lies with those who run the platform.
offerErasure({
  kind: 'CrmRecord',
  find: ({ ids }) => ({ customer_id: ids }),
  async empty({ inquiry_id }, customer, c) {
    const platform = c.systemIn(PLATFORM)
    const [inquiry] = inquiry_id ? await platform.list('ContactMessage', { query: { id: inquiry_id } }) : []
    if (inquiry && inquiry.name !== ERASED_NAME)
      await platform.update('ContactMessage', inquiry.id, ({ name, message }) => ({
        name: ERASED_NAME,
        company: '',
        email: ERASED_ADDRESS,
        message: withoutNames(message, { names: [...customer.names, name] }, MOST_LETTERS),
      }))
    return {}
  },
})
