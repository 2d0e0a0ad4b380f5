import type { Circle } from '#common/access/circle.ts'
import type { Counts } from '#common/core/search.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import type { Database, Queries } from '#server/core/database/database.ts'
import { inTurn } from '#server/core/jobs/inTurn.ts'
import type { Change } from '#server/core/live/events.ts'
import { type Caller, holds } from '#server/core/reach/callers.ts'
import { mayAsk, reachWays } from '#server/core/records/belonging.ts'
import type { Kinds } from '#server/core/records/kinds.ts'

interface Group {
  series: string
  place: string | null
  /** What they say of everybody whom they do not name. */
  circle: Circle | null
  count: number
}

const toOthers = `case when circle is not null then (
  select array_agg(array[circle[n][1], circle[n][2]] order by n) from generate_subscripts(circle, 1) n
  where circle[n][1] in ('OTHERS', 'PRIVATE', 'ADMITS', 'ASKS')
) end`

/** What is still to do in a workspace, counted for everybody at once. */
interface Known {
  kind: string
  home: string
  groups: Map<string, Group[]>
  /** The series that have changed since, or all of them. */
  stale: Set<string> | 'all'
  refresh: () => Promise<unknown>
}

const mostKept = 1000

/**
 * Says how many records of each series still leave something to do for somebody, as the kind's `isOpen` has it. Every open
 * page shows these numbers, so that the whole workspace is counted only once, and then only what has changed.
 */
export function createOpenCounts(kinds: Kinds, database: Pick<Database, 'for'>) {
  const known = new Map<string, Known>()

  function know(kind: string, home: string) {
    const key = `${kind} ${home}`
    const earlier = known.get(key)
    if (earlier) {
      setWithLimit(known, key, earlier, mostKept)
      return earlier
    }
    const counts: Known = {
      kind,
      home,
      groups: new Map(),
      stale: 'all',
      refresh: inTurn(async () => {
        const { stale } = counts
        if (stale !== 'all' && !stale.size) return
        counts.stale = new Set()
        try {
          const only = stale === 'all' ? null : [...stale]
          // All who are there wait for it, and nobody else.
          const rows = await database.for(home).query<Group>(
            `select series, place, ${toOthers} circle, count(*) from record where home = $1 and kind = $2 and open
              and people is null and partner is null and ${only ? 'series = any($3)' : 'series is not null'}
            group by series, place, 3`,
            [home, kind, ...(only ? [only] : [])],
          )
          if (only) for (const series of only) counts.groups.delete(series)
          else counts.groups.clear()
          for (const row of rows) {
            const others = counts.groups.get(row.series)
            if (others) others.push(row)
            else counts.groups.set(row.series, [row])
          }
        } catch (error) {
          counts.stale = 'all'
          throw error
        }
      }),
    }
    setWithLimit(known, key, counts, mostKept)
    return counts
  }

  const reaches = (caller: Caller, { place, circle }: Pick<Group, 'place' | 'circle'>, kind: string) =>
    holds(caller, { home: caller.workspace, place, readers: null, circle }, kinds.get(kind).read)

  /** What names somebody, and lets them reach more or less than others, and what is theirs alone. */
  async function countNamed(name: string, caller: Caller, { query }: Queries) {
    const kind = kinds.get(name)
    const homes = kinds.homesOf(name)
    const values: unknown[] = []
    const bind = (value: unknown) => `$${values.push(value)}`
    const open = `from record where kind = ${bind(name)} and open and series is not null`
    const [shared, ...others] = reachWays(caller, homes, kind.read, bind)
    const names = bind([...caller.principals, ...kinds.asked])
    const inWorkspace = `home = ${bind(caller.workspace)} and people is null and partner is null`
    const rows = await query<Group & { isShared: boolean; isReached: boolean }>(
      [
        `select series, place, ${toOthers} circle, true "isShared", coalesce(${shared}, false) "isReached", count(*)
          ${open} and ${inWorkspace} and (readers && ${names} or circle && ${names}) group by 1, 2, 3, 5`,
        ...others.map(way => `select series, null, null, false, true, count(*) ${open} and ${way} group by 1`),
      ].join(' union all '),
      values,
    )
    return rows.map(({ isShared, isReached, ...group }) => {
      const isCounted = isShared && reaches(caller, group, name)
      return { ...group, count: group.count * (Number(isReached) - Number(isCounted)) }
    })
  }

  return {
    /** Hears of all that changes, whichever server process did it. */
    hear(changes: readonly Change[]) {
      for (const counts of known.values())
        for (const { entity, home, before, within, changesAccess, action, id, place } of changes) {
          if (![home, before.home].includes(counts.home) || counts.stale === 'all') continue
          // When a place moves, goes or comes back, what lies in it is not named. A new one is empty.
          const isNew = action === 'created' && place === id
          const field = kinds.get(counts.kind).series
          const series = [within?.[field ?? ''], before.within?.[field ?? '']]
          if (changesAccess && !isNew) counts.stale = 'all'
          else if (entity !== counts.kind) continue
          else if (series.includes(undefined)) counts.stale = 'all'
          else for (const each of series.flat()) counts.stale.add(each!)
        }
    },

    async count(kind: string, caller: Caller, queries: Queries): Promise<Counts> {
      if (!mayAsk(caller, kinds.askedBy(kind))) return {}
      const counts = know(kind, caller.workspace)
      const [named] = await Promise.all([countNamed(kind, caller, queries), counts.refresh()])
      const open: Counts = {}
      const add = ({ series, count }: Group) => (open[series] = (open[series] ?? 0) + count)
      for (const groups of counts.groups.values())
        for (const group of groups) if (reaches(caller, group, kind)) add(group)
      named.forEach(add)
      return Object.fromEntries(Object.entries(open).filter(([, count]) => count > 0))
    },
  }
}
