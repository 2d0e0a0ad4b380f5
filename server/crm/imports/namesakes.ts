import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'

type Reached = Pick<RecordOf<'CrmCustomer'>, 'contact_keys' | 'other_keys' | 'retired_contacts'>

/** Two of the same name are not the same if each has numbers or addresses, and none that the other has or had. */
export function areApart(
  keys: readonly string[],
  { contact_keys = [], other_keys = [], retired_contacts = [] }: Reached,
) {
  const theirs = [...contact_keys, ...other_keys, ...retired_contacts.map(({ normalized_value }) => normalized_value)]
  return keys.length > 0 && theirs.length > 0 && !keys.some(key => theirs.includes(key))
}

/** What tells somebody from others of their name. A family can share a number. */
export const tellingKey = (keys: readonly string[]) => keys.find(key => key.includes('@')) ?? keys[0] ?? ''

/**
 * A list without ids knows people by their names. Where several share one, this is the id of each instead, and nothing for rows that do not
 * say whom they mean.
 */
export function findNamesakes<Row extends { name: string; keys: readonly string[] }>(rows: readonly Row[]) {
  const ids = new Map<Row, string>()
  for (const same of groupBy(rows, ({ name }) => name).values()) {
    const people = new Map<string, string>()
    // Whoever says the most comes first: each of the others can share something else with them.
    const told = same
      .toSorted((one, other) => other.keys.length - one.keys.length)
      .map(row => {
        const id = row.keys.flatMap(key => people.get(key) ?? [])[0] ?? tellingKey(row.keys)
        for (const key of row.keys) if (!people.has(key)) people.set(key, id)
        return [row, id] as const
      })
    if (new Set(people.values()).size > 1) for (const [row, id] of told) ids.set(row, id)
  }
  return ids
}
