import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { MOST_LETTERS, nameKey } from '#common/crm/imports/records.ts'

type Reached = Partial<Pick<RecordOf<'CrmCustomer'>, 'kind' | 'contact_keys' | 'other_keys' | 'retired_contacts'>>

type Said = Pick<RecordOf<'CrmImportRow'>, 'external_id' | 'title' | 'input' | 'likeness'>

/** Whether the key of a contact is an email address, and no number. */
export const isAddress = (key: string) => key.includes('@')

/** All numbers and addresses that a customer has or has had. */
export const allKeysOf = ({ contact_keys = [], other_keys = [], retired_contacts = [] }: Reached) => [
  ...contact_keys,
  ...other_keys,
  ...retired_contacts.map(({ normalized_value }) => normalized_value),
]

/**
 * Two of the same name are not the same if they have other numbers or other addresses, and none in common. A number contradicts no address,
 * and a company is the same, whoever stands for it.
 */
export function areApart(keys: readonly string[], customer: Reached) {
  const theirs = allKeysOf(customer)
  if (customer.kind === 'COMPANY' || keys.some(key => theirs.includes(key))) return false
  return [true, false].some(is => [keys, theirs].every(each => each.some(key => isAddress(key) === is)))
}

/** By what somebody is known who shares their name. Neither is enough alone: a family has one number, and an agent stands for many. */
export function tellingId(name: string, keys: readonly string[]) {
  const key = keys.find(isAddress) ?? keys[0]
  return key ? `${key} ${nameKey(name)}`.slice(0, MOST_LETTERS) : ''
}

/** Whether a list without ids has told this person from others of their name. */
export const isToldApart = ({ external_id, title }: Said) =>
  external_id !== title && external_id.endsWith(` ${nameKey(title ?? '')}`)

/**
 * Whether a row says no more than a name that several customers have: only people know whom it means, whoever was meant by this name in an
 * earlier one.
 */
export const isAnybodys = ({ external_id, title, input, likeness }: Said) =>
  external_id === title &&
  !input?.customer?.contact_points.length &&
  !!likeness &&
  !likeness.id &&
  ['NAME', 'DEAL'].includes(likeness.by)

/**
 * A list without ids knows people by their names. Where several share one, this is the id of each instead, and nothing for rows that do not
 * say whom they mean.
 */
export function findNamesakes<Row extends { name: string; keys: readonly string[] }>(rows: readonly Row[]) {
  const ids = new Map<Row, string>()
  for (const same of groupBy(rows, ({ name }) => name).values()) {
    const people = new Map<string, string[]>()
    const addressed = new Set<string>()
    // Whoever says the most comes first: each of the others can share something else with them.
    const told = same
      .toSorted((one, other) => other.keys.length - one.keys.length)
      .map(row => {
        const addresses = row.keys.filter(isAddress)
        const findIds = (keys: readonly string[]) => new Set(keys.flatMap(key => people.get(key) ?? []))
        // Whoever has a number in common is somebody else all the same, if each has an address of their own.
        const [id, ...others] = [
          ...findIds(addresses),
          ...[...findIds(row.keys)].filter(each => !addresses.length || !addressed.has(each)),
        ]
        if (others.length && !addresses.length) return [row, ''] as const
        const own = id ?? tellingId(row.name, row.keys)
        for (const key of row.keys) people.set(key, [...new Set([...(people.get(key) ?? []), own])])
        if (addresses.length) addressed.add(own)
        return [row, own] as const
      })
    const areSeveral = [true, false].some(
      is => new Set([...people].flatMap(([key, ids]) => (isAddress(key) === is ? ids : []))).size > 1,
    )
    if (areSeveral) for (const [row, id] of told) ids.set(row, id)
  }
  return ids
}
