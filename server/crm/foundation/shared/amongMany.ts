import type { Search } from '#common/core/search.ts'

/** So few are looked up in the index. */
const FEW = 1000

/**
 * Finds records by a field that holds one of these ids, and has no column of its own. In a `query`, the database compares each record with each of
 * the ids, which takes seconds for thousands.
 *
 *     const joined = await c.asSystem.lean('CrmCustomer', ['id'], amongMany('canonical_id', ids))
 */
export function amongMany<Field extends string, Other extends string = never>(
  field: Field,
  ids: readonly string[],
  query?: { [O in Other]: NonNullable<Search['query']>[string] },
) {
  const isFew = ids.length < FEW
  const search = isFew ? { query: { ...query, [field]: [...ids] } } : { query, where: [{ field, texts: [...ids] }] }
  return search as Search<Field | Other>
}
