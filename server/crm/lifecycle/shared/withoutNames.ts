import { ERASED_NAME } from '#common/crm/customers/records.ts'
import type { ErasedCustomer } from '#server/crm/lifecycle/shared/offerErasure.ts'

const wholeWords = (name: string) =>
  new RegExp(`(?<![\\p{L}\\p{N}])${name.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')}(?![\\p{L}\\p{N}])`, 'gu')

/** A text without the names of whoever is erased. What else people have written there stays. */
export const withoutNames = (text: string, { names }: Pick<ErasedCustomer, 'names'>, most = 200) =>
  names.reduce((left, name) => left.replace(wholeWords(name), ERASED_NAME), text).slice(0, most)
