import {
  EVERYONE,
  normalizeEmail,
  normalizeEmails,
  normalizePrincipalType,
  principalKey,
} from '#common/access/principals.ts'
import { type Grant, type Level, levels, type Person, type Place, reachWithin } from '#common/access/reach.ts'
import { isOutsideType } from '#common/access/standing.ts'

/** What an `EntityAccess` or a `ListOverride` holds. */
export interface StoredGrant {
  /** Where it was granted. */
  workspace_id?: string | null
  entity_id?: string | null
  list_id?: string | null
  principal_type?: string | null
  principal_id?: string | null
  access_level?: string | null
  override_type?: string | null
}

const upper = (text: string | null | undefined) => (text ?? '').trim().toUpperCase()

export function grantOf(stored: StoredGrant): Grant {
  const { principal_type, principal_id, workspace_id } = stored
  // What is granted to the people of another workspace opens nothing to those of this one.
  const isHere = !workspace_id || principalKey(EVERYONE, principal_id) === principalKey(EVERYONE, workspace_id)
  const isEveryone = normalizePrincipalType(principal_type) === EVERYONE && isHere
  const level = upper(stored.access_level)
  const override = upper(stored.override_type)
  return {
    place: stored.entity_id ?? stored.list_id ?? '',
    principal: isEveryone ? EVERYONE : principalKey(principal_type, principal_id),
    level: [...levels, 'DENY' as const, 'NONE' as const].find(each => each === level),
    override: (['ALLOW', 'DENY'] as const).find(each => each === override),
  }
}

/** A space, folder, list or whatever else has people of its own. */
export interface SharedRecord {
  id: string
  is_private?: boolean | null
  /** False: it takes over nobody from around it. */
  inherit_access?: boolean | null
  created_by?: string | null
  /** Of a space that was handed over. */
  owner_email?: string | null
  member_emails?: readonly string[] | null
  denied_member_emails?: readonly string[] | null
}

/** What a directory of people knows of one of them. */
export interface ListedPerson {
  email?: string | null
  user_email?: string | null
  role_id?: string | null
  member_type?: string | null
}
export interface ListedTeam {
  id: string
  member_emails?: readonly string[] | null
}

/** People as the rules of access see them, by what a directory says of them. */
export function listedPeople(
  entries: readonly ListedPerson[],
  teams: readonly ListedTeam[],
  ownerEmail?: string | null,
): Person[] {
  const teamsOf = new Map<string, string[]>()
  for (const { id, member_emails } of teams)
    for (const email of normalizeEmails(member_emails))
      teamsOf.set(email, [...(teamsOf.get(email) ?? []), principalKey('TEAM', id)])

  return entries.map(entry => {
    const email = normalizeEmail(entry.email) || normalizeEmail(entry.user_email)
    const role = entry.role_id ? [principalKey('ROLE', entry.role_id)] : []
    return {
      email,
      principals: [principalKey('USER', email), EVERYONE, ...role, ...(teamsOf.get(email) ?? [])],
      standing: isOutsideType(entry.member_type) ? null : 'EDIT',
      isOwner: !!email && email === normalizeEmail(ownerEmail),
    }
  })
}

/**
 * How far each of these people reaches the last record of a line, such as a space, a folder in it and a list in that.
 * The server works out the same for all places at once, by the same rule.
 */
export function effectiveAccess(
  line: readonly SharedRecord[],
  grants: readonly StoredGrant[],
  people: readonly Person[],
): Map<string, Level> {
  const workspace: Place = { id: '(workspace)', parent: null }
  const places = line.map((record, index): Place => ({
    id: record.id,
    parent: line[index - 1]?.id ?? workspace.id,
    creator: normalizeEmail(record.owner_email ?? record.created_by),
    isPrivate: record.is_private,
    others: record.inherit_access === false ? 'NONE' : undefined,
    members: normalizeEmails(record.member_emails),
    denied: normalizeEmails(record.denied_member_emails),
  }))
  const target = places.at(-1)?.id ?? workspace.id
  const known = grants.map(grantOf)
  const reachOf = reachWithin([workspace, ...places], known)
  const reached = people.map(person => [person.email, reachOf(person).get(target)])
  return new Map(reached.filter((entry): entry is [string, Level] => !!entry[1]))
}
