import { grantOf, type SharedRecord, type StoredGrant } from '#common/access/effectiveAccess.ts'
import { normalizeEmails } from '#common/access/principals.ts'
import { allows } from '#common/access/reach.ts'

interface Workspace {
  /** Spaces, folders, lists and tasks. */
  records: readonly (SharedRecord & { is_read_only?: boolean | null })[]
  grants: readonly StoredGrant[]
  /** The addresses of those who reach only what is shared with them. */
  guests: ReadonlySet<string>
}

/**
 * The records from which somebody is kept out, or in which somebody may do less than around them. A backup holds no grants, so
 * it names these: with their people alone they would come back more open than they were.
 */
export function findClosedPlaces({ records, grants, guests }: Workspace): string[] {
  const membersOf = new Map(records.map(({ id, member_emails }) => [id, normalizeEmails(member_emails)]))
  const closing = grants.map(grantOf).filter(({ place, principal, level, override }) => {
    if (override === 'DENY' || level === 'DENY' || level === 'NONE') return true
    if (!level || allows(level, 'EDIT')) return false
    const email = principal.replace(/^USER:/, '')
    // To a guest it has opened what they would not see at all.
    return !guests.has(email) || membersOf.get(place)?.includes(email)
  })
  const closed = new Set(closing.map(({ place }) => place))
  return records
    .filter(
      ({ id, denied_member_emails, is_read_only }) => closed.has(id) || is_read_only || denied_member_emails?.length,
    )
    .map(({ id }) => id)
}
