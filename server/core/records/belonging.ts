import type { Circle } from '#common/access/circle.ts'
import { hasPermission } from '#common/access/permissions.ts'
import { principalKey } from '#common/access/principals.ts'
import { allows, type Level, levels, mostOf } from '#common/access/reach.ts'
import type { Queries } from '#server/core/database/database.ts'
import { type Caller, holds, type Whereabouts } from '#server/core/reach/callers.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/** The columns that say to whom a record belongs, and where it lies. */
export interface Belonging {
  home: string | null
  partner: string | null
  people: string[] | null
  place: string | null
  readers: string[] | null
  /** People of its own, and of what it lies in. A place has none. */
  circle: Circle | null
}

/** Each of its people, or the people of each of its workspaces: whoever can hear of it. */
export function audiencesOf({ home, partner, people, place, readers, circle }: Belonging): Whereabouts[] {
  if (people) return people.map(account => ({ home: account, place: null, readers: null }))
  if (partner) return [home!, partner].map(workspace => ({ home: workspace, place: workspace, readers }))
  return [{ home: home!, place, readers, circle }]
}

export const mayReach = (caller: Caller, record: Belonging, level: Level) =>
  audiencesOf(record).some(audience => holds(caller, audience, level))

/** Whether the caller's role lets them read records of this kind at all. */
export const mayAsk = ({ permissions, isSystem }: Caller, key: string | undefined) =>
  !key || isSystem || hasPermission(permissions, key)

export const mayRead = (caller: Caller, { readFor, permissions }: RecordKind, record: Belonging) =>
  mayAsk(caller, permissions.read) && mayReach(caller, record, readFor(caller))

/** Where the records of a kind can be. */
interface Homes {
  home: 'workspace' | 'person' | 'account'
  /** The permission without which nobody reads them, and those of all kinds: some lie in records of these. */
  asks: string | undefined
  askedAnywhere: ReadonlySet<string>
  /** Some may belong to certain people alone, and so to no workspace's owner. */
  hasPeople: boolean
  /** Some may belong to two workspaces. */
  hasPartners: boolean
  /** To reach what is around them is not enough, or only for those who manage it. */
  isOnlyNamed: boolean
  admitsManagers: boolean
}

type Bind = (value: unknown) => string

/** The same as a condition of a query, for one person in one workspace. `bind` names a value in the query. */
export const reachSql = (...[caller, homes, level, bind]: Parameters<typeof reachWays>) =>
  `(${reachWays(caller, homes, level, bind).join(' or ')})`

/** The ways in which somebody may reach a record, each by itself: the order of an index is lost when they are joined. */
export function reachWays(caller: Caller, homes: Homes, level: Level, bind: Bind) {
  if (!mayAsk(caller, homes.asks)) return ['false']
  const own = () => bind([caller.account])
  if (homes.home === 'account') return [`home is null and people = ${own()}`]

  const here = `= ${bind(caller.workspace)}`
  if (homes.home === 'person') return [`home ${here} and people = ${own()}`]

  const shared = sharedSql(caller, homes, level, bind)
  if (!homes.hasPeople && !homes.hasPartners) return [`home ${here} and ${shared}`]

  const ways = [`home ${here} and partner is null and people is null and ${shared}`]
  if (homes.hasPeople) ways.push(`people @> ${own()} and (home is null or home ${here})`)
  if (homes.hasPartners) {
    const holds = caller.isOwner || allows(caller.reach.get(caller.workspace), level)
    const isNamed = () => (level === 'VIEW' ? `readers && ${bind(caller.principals)}` : 'false')
    ways.push(`partner is not null and (home ${here} or partner ${here}) and ${holds || isNamed()}`)
  }
  return ways
}

/** What people share in the caller's workspace, as `holds` has it. */
function sharedSql(
  caller: Caller,
  { askedAnywhere, isOnlyNamed, admitsManagers }: Pick<Homes, 'askedAnywhere' | 'isOnlyNamed' | 'admitsManagers'>,
  level: Level,
  bind: Bind,
) {
  const { email, isOwner, closed, reach, principals, permissions } = caller
  const named = (names: () => string) => (level === 'VIEW' ? `readers && ${names()}` : 'false')
  if (isOwner) {
    const shut = [...closed].filter(id => !allows(reach.get(id), level))
    return shut.length ? `(place is null or place <> all(${bind(shut)}) or ${named(() => bind(principals))})` : 'true'
  }

  const placesWith = (asked: Level) => [...reach].flatMap(([id, held]) => (allows(held, asked) ? id : []))
  const isIn = (places: string[]) => (places.length ? `place = any(${bind(places)}::text[])` : 'false')
  const places = placesWith(level)
  const list = `${bind(places)}::text[]`
  // PostgreSQL weighs up each id of "any", and finds the few rows of a guest by it. For a member's thousand that takes
  // longer than the query, whose rows nearly all pass: there it looks each row up in a hash.
  const isReached = isOnlyNamed
    ? isIn(admitsManagers ? placesWith('MANAGE') : [])
    : places.length > 100
      ? `place in (select unnest(${list}))`
      : `place = any(${list})`
  const names = bind([...principals, ...[...askedAnywhere].filter(key => hasPermission(permissions, key))])

  // Only for the records that have people of their own.
  const rank = levels.indexOf(level) + 1
  const steps = [
    ...(level === 'MANAGE' ? [] : [`when ${isIn(placesWith('MANAGE'))} then 4`]),
    `when place = any(${list}) then ${rank}`,
    ...(level === 'VIEW' ? [] : [`when ${isIn(placesWith('VIEW'))} then 1`]),
  ]
  const sheltered = isIn([...caller.sheltered].filter(id => reach.has(id)))
  const most = levels.indexOf(mostOf(caller) ?? 'MANAGE') + 1
  const held = `held(circle, ${names}, case ${steps.join(' ')} else 0 end, ${sheltered}, ${most})`
  // Most let somebody in, and keep nobody out who reads what is around them. Only of what names the caller it takes more to tell.
  const keepingOut = () => bind(['PRIVATE', 'OUT', 'DENY', 'NONE', 'ASKS', principalKey('USER', email)])
  const isOpenToAll = level === 'VIEW' ? `not circle && ${keepingOut()} or` : ''
  const enough = level === 'VIEW' ? `case when ${named(() => names)} then 0 else 1 end` : rank
  const isOpen = level === 'VIEW' ? '' : ` and not ${isIn([...caller.readOnly])}`
  return `(${isReached} or ${named(() => names)} or circle && ${names}) and (circle is null or ${isOpenToAll} ${held} >= ${enough}${isOpen})`
}

/** Whether a name, such as that of a team, opens a single record to one of two people further than the other one reaches it. */
export async function opensRecord({ query }: Queries, name: string, one: Caller, other: Caller) {
  const values: unknown[] = []
  const bind = (value: unknown) => `$${values.push(value)}`
  const anywhere = { askedAnywhere: new Set<string>(), isOnlyNamed: false, admitsManagers: false }
  const more = levels.map(level => {
    const [reached, known] = [one, other].map(caller => sharedSql(caller, anywhere, level, bind))
    return `${reached} and not coalesce(${known}, false)`
  })
  const [found] = await query(
    `select from record where home = ${bind(one.workspace)} and circle && ${bind([name])} and (${more.join(' or ')}) limit 1`,
    values,
  )
  return !!found
}

/** Leaves out what somebody has put out of their own sight, if they can do so with records of this kind. */
export const inSightSql = (
  { hiddenBy }: Pick<RecordKind, 'hiddenBy'>,
  { account, isSystem }: Caller,
  bind: (value: unknown) => string,
) =>
  hiddenBy && !isSystem
    ? `not exists (select from record hidden where hidden.parent in (record.id, record.series)
        and hidden.kind = ${bind(hiddenBy)} and hidden.people = ${bind([account])})`
    : 'true'
