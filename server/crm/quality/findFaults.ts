import { canonicalIdOf } from '#common/crm/customers/records.ts'
import type { DataQualityIssue } from '#common/crm/quality/functions.ts'
import { type Lean, toRecords } from '#server/core/records/lean.ts'

/** So many customers stand on a page. */
const PAGE = 50

/** All customers, and what is asked about them. */
export interface Examined {
  profiles: Lean<'CrmCustomer', 'id' | 'canonical_id' | 'created_date' | 'contact_keys'>
  /** What stands in the fields that none of them may lack, and how many of these there are. */
  values: Lean<'CrmPropertyValue', 'target_id' | 'value'>
  required: number
  seesContacts: boolean
  /** The place of the last one on the page before. */
  after?: string
}

/** The customers of whom something is missing or in doubt, the newest first. */
export function findFaults({ profiles: read, values, required, seesContacts, after }: Examined) {
  const profiles = toRecords(read)
  /** Whom each number or address belongs to, and who shares one with somebody else. */
  const holders = new Map<string, string>()
  const doubtful = new Set<string>()
  const reached = new Set<string>()
  for (const profile of seesContacts ? profiles : []) {
    const own = canonicalIdOf(profile)
    for (const key of profile.contact_keys ?? []) {
      reached.add(own)
      const other = holders.get(key)
      if (other && other !== own) doubtful.add(own).add(other)
      else holders.set(key, own)
    }
  }
  const filled = new Map<string, number>()
  for (const { target_id, value } of toRecords(values))
    if (value !== null) filled.set(target_id, (filled.get(target_id) ?? 0) + 1)
  const found = profiles
    .flatMap(({ id, canonical_id, created_date }) => {
      if (canonical_id) return []
      const issues: DataQualityIssue[] = [
        ...((filled.get(id) ?? 0) < required ? (['MISSING_REQUIRED_PROPERTY'] as const) : []),
        ...(seesContacts && !reached.has(id) ? (['MISSING_CONTACT'] as const) : []),
        ...(doubtful.has(id) ? (['DUPLICATE_CONTACT'] as const) : []),
      ]
      const place = `${created_date} ${id}`
      return issues.length && (!after || place < after) ? { id, issues, place } : []
    })
    .sort((one, other) => (one.place < other.place ? 1 : -1))
  const items = found.slice(0, PAGE)
  return { items, next: found.length > PAGE ? items.at(-1)!.place : null }
}
