import { ERASED_NAME } from '#common/crm/customers/records.ts'
import type { ErasedCustomer } from '#server/crm/lifecycle/shared/offerErasure.ts'

const wholeWords = (name: string) =>
  new RegExp(`(?<![\\p{L}\\p{N}])${name.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')}(?![\\p{L}\\p{N}])`, 'gu')

/** A title as it is without the names of whoever is erased. What else people have written there stays. */
export const withoutNames = (title: string, { names }: Pick<ErasedCustomer, 'names'>) =>
  names.reduce((text, name) => text.replace(wholeWords(name), ERASED_NAME), title).slice(0, 200)
