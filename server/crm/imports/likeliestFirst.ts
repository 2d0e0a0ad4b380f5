import type { RecordOf } from '#common/core/records.ts'
import { nameKey } from '#common/crm/imports/records.ts'

type Customer = Pick<RecordOf<'CrmCustomer'>, 'name' | 'contact_keys'>

/** Those who share the most with a row come first, and of them whoever has its name: a family can have one number. */
export function likeliestFirst<Found extends Customer>(
  found: readonly Found[],
  keys: readonly string[],
  name?: string | null,
) {
  const wanted = nameKey(name ?? '')
  const likenessOf = (customer: Found) =>
    2 * (customer.contact_keys ?? []).filter(key => keys.includes(key)).length +
    Number(nameKey(customer.name) === wanted)
  return found.toSorted((one, other) => likenessOf(other) - likenessOf(one))
}
