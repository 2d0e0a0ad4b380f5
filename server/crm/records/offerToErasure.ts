import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

const wholeWords = (name: string) =>
  new RegExp(`(?<![\\p{L}\\p{N}])${name.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')}(?![\\p{L}\\p{N}])`, 'gu')

// People call a lead or a deal by its customer. What else they have written there stays.
offerErasure({
  kind: 'CrmRecord',
  find: ({ ids }) => ({ customer_id: ids }),
  empty({ title }, { names }) {
    const left = names.reduce((text, name) => text.replace(wholeWords(name), ERASED_NAME), title)
    return left === title ? {} : { title: left.slice(0, 200) }
  },
})
