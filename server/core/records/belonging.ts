import { allows, type Level } from '#common/access/reach.ts'
import { type Caller, holds, type Whereabouts } from '#server/core/callers.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/** The columns that say to whom a record belongs, and where it lies. */
export interface Belonging {
  home: string | null
  partner: string | null
  people: string[] | null
  place: string | null
  readers: string[] | null
}

/** Each of its people, or the people of each of its workspaces: whoever can hear of it. */
export function audiencesOf({ home, partner, people, place, readers }: Belonging): Whereabouts[] {
  if (people) return people.map(account => ({ home: account, place: null, readers: null }))
  if (partner) return [home!, partner].map(workspace => ({ home: workspace, place: workspace, readers }))
  return [{ home: home!, place, readers }]
}

export const mayReach = (caller: Caller, record: Belonging, level: Level) =>
  audiencesOf(record).some(audience => holds(caller, audience, level))

/** Where the records of a kind can be. */
interface Homes {
  home: 'workspace' | 'person' | 'account'
  /** Some may belong to certain people alone, and so to no workspace's owner. */
  hasPeople: boolean
  /** Some may belong to two workspaces. */
  hasPartners: boolean
}

/** The same as a condition of a query, for one person in one workspace or in several. `bind` names a value in the query. */
export const reachSql = (...[callers, homes, level, bind]: Parameters<typeof reachWays>) =>
  `(${reachWays(callers, homes, level, bind).join(' or ')})`

/** The ways in which somebody may reach a record, each by itself: the order of an index is lost when they are joined. */
export function reachWays(callers: Caller[], homes: Homes, level: Level, bind: (value: unknown) => string) {
  const own = () => bind([callers[0]!.account])
  if (homes.home === 'account') return [`home is null and people = ${own()}`]

  const workspaces = callers.map(({ workspace }) => workspace)
  // "any" would lose the order of the index.
  const here = workspaces.length === 1 ? `= ${bind(workspaces[0])}` : `= any(${bind(workspaces)})`
  if (homes.home === 'person') return [`home ${here} and people = ${own()}`]

  const named = level === 'VIEW' ? `readers && ${bind(callers.flatMap(({ principals }) => principals))}` : 'false'
  const shared = `(${placeSql(callers, level, bind)} or ${named})`
  if (!homes.hasPeople && !homes.hasPartners) return [`home ${here} and ${shared}`]

  const ways = [`home ${here} and partner is null and people is null and ${shared}`]
  if (homes.hasPeople) ways.push(`people @> ${own()} and (home is null or home ${here})`)
  if (homes.hasPartners) {
    const holding = callers.filter(caller => caller.isOwner || allows(caller.reach.get(caller.workspace), level))
    const ids = bind(holding.map(({ workspace }) => workspace))
    const isNamed = `(home ${here} or partner ${here}) and ${named}`
    ways.push(`partner is not null and (home = any(${ids}) or partner = any(${ids}) or ${isNamed})`)
  }
  return ways
}

function placeSql(callers: Caller[], level: Level, bind: (value: unknown) => string) {
  const owners = callers.filter(({ isOwner }) => isOwner)
  const owned = owners.map(({ workspace }) => workspace)
  const closed = owners.flatMap(({ closed, reach }) => [...closed].filter(id => !allows(reach.get(id), level)))
  const isOpen = closed.length ? `(place is null or place <> all(${bind(closed)}))` : 'true'
  if (owned.length === callers.length) return isOpen
  const places = callers.flatMap(({ reach }) => [...reach].filter(([, held]) => allows(held, level)).map(([id]) => id))
  // PostgreSQL weighs up each id of "any", and finds the few rows of a guest by it. For a member's thousand that takes
  // longer than the query, whose rows nearly all pass: there it looks each row up in a hash.
  const list = `${bind(places)}::text[]`
  const byPlace = places.length > 100 ? `place in (select unnest(${list}))` : `place = any(${list})`
  return owned.length ? `(${byPlace} or home = any(${bind(owned)}) and ${isOpen})` : byPlace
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
