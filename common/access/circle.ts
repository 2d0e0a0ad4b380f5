import { hasPermission } from '#common/access/permissions.ts'
import { normalizeEmails, principalKey } from '#common/access/principals.ts'
import {
  type Grant,
  isForSome,
  type Level,
  mostOf,
  type Person,
  type Place,
  selfOf,
  settle,
} from '#common/access/reach.ts'

/**
 * One thing that a record says of its people: ['EDIT', 'TEAM:7'] or ['DENY', 'USER:gil@example.com'].
 *
 * OTHERS comes first, and says how far those get at most who only reach what is around the record; PRIVATE and ADMITS say more of
 * that. MADE names who has made it, MEMBER and OUT whom it lets in or leaves out as a place does. ASKS names a permission without
 * which nobody reaches it.
 */
export type Rule = [
  what: 'OTHERS' | 'PRIVATE' | 'ADMITS' | 'MADE' | 'MEMBER' | 'OUT' | 'ASKS' | 'DENY' | Level,
  whom: string,
]

/** The people of one record: after what the records around it say comes what it says itself. */
export type Circle = Rule[]

/** What a record says of its people, by its kind and by what is granted on it. */
export interface OwnPeople {
  /** By e-mail, unless the kind itself names who decides. */
  author?: string
  isPrivate?: boolean
  members?: readonly string[] | null
  denied?: readonly string[] | null
  others?: Level | 'NONE'
  admitsManagers?: boolean
  named?: { [principal: string]: Level }
  /** A permission without which nobody reaches it. */
  asks?: string
  grants?: readonly Grant[]
}

/** The same as rules, or none if it goes by what is around it alone. */
export function rulesOf(own: OwnPeople): Circle {
  const { author, isPrivate, members, denied, others, admitsManagers, named = {}, grants = [], asks } = own
  const asked: Circle = asks ? [['ASKS', asks]] : []
  const given = [
    ...Object.entries(named).map(([principal, level]): Rule => [level, principal]),
    ...grants.flatMap(({ principal, level }): Rule[] =>
      level ? [[level === 'NONE' ? 'DENY' : level, principal]] : [],
    ),
  ]
  if (!isPrivate && !others && !given.length) return asked
  const people = (what: Rule[0], emails: readonly string[] | null | undefined) =>
    normalizeEmails(emails).map((email): Rule => [what, principalKey('USER', email)])
  return [
    ['OTHERS', others ?? 'MANAGE'],
    ...(isPrivate ? [['PRIVATE', ''] satisfies Rule] : []),
    ...(admitsManagers ? [['ADMITS', ''] satisfies Rule] : []),
    ...people('MADE', author ? [author] : []),
    ...people('MEMBER', members),
    ...people('OUT', denied),
    ...given,
    ...asked,
  ]
}

/** Whether somebody lacks a permission without which nobody reaches these records, whoever names them. */
export const lacks = (circle: Circle, { permissions = {} }: Person) =>
  circle.some(([what, whom]) => what === 'ASKS' && !hasPermission(permissions, whom))

const emailOf = (principal: string) => principal.slice('USER:'.length)

/** Each record that has said something, from the outermost to the innermost, as if it were a place. */
export function placesOf(circle: Circle) {
  const places: { place: Place; grants: Grant[] }[] = []
  let last: { place: Place & { members: string[]; denied: string[] }; grants: Grant[] } | undefined
  for (const [what, whom] of circle)
    if (what === 'OTHERS') {
      const place = { id: '', parent: '', others: whom as Level | 'NONE', members: [], denied: [] }
      places.push((last = { place, grants: [] }))
    } else if (!last || what === 'ASKS') continue
    else if (what === 'PRIVATE') last.place.isPrivate = true
    else if (what === 'ADMITS') last.place.admitsManagers = true
    else if (what === 'MADE') last.place.creator = emailOf(whom)
    else if (what === 'MEMBER') last.place.members.push(emailOf(whom))
    else if (what === 'OUT') last.place.denied.push(emailOf(whom))
    else last.grants.push({ place: '', principal: whom, level: what })
  return places
}

/**
 * The level that somebody holds on a record with people of its own, by what they hold in the place around it. The database works
 * out the same (`held`).
 */
export function reachInside(circle: Circle, person: Person, level: Level | undefined, isPrivate: boolean) {
  const self = selfOf(person)
  const most = mostOf(person)
  let held: Level | null | undefined = level
  let isAroundPrivate = isPrivate
  for (const { place, grants } of placesOf(circle)) {
    const given = grants.filter(({ principal }) => person.principals.includes(principal))
    held = settle(place, held, isAroundPrivate, self, given.length ? given : undefined, most)
    isAroundPrivate ||= isForSome(place)
  }
  return held ?? undefined
}
