import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import type { PlanningCycle, PlanningRow } from '#common/planning/planningData.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import type { ScopePart, SprintReport } from '#common/planning/planningReport.ts'
import { type ScopeEntry, sprintScopeChange } from '#common/planning/sprintScopeChange.ts'

const MOST_ENTRIES = 200
/** Nobody reads a burndown of more days. */
const MOST_DAYS = 92

const pointsOf = (entries: readonly ScopeEntry[]) => planningSum(entries.map(({ points }) => points ?? 0))

const partOf = (entries: (ScopeEntry & { before?: number | null; at?: string })[]): ScopePart => ({
  tasks: entries.length,
  points: pointsOf(entries),
  entries: entries.slice(0, MOST_ENTRIES).map(({ points, before, ...entry }) => ({
    ...entry,
    points: points ?? 0,
    ...(entry.at && { before: before ?? 0 }),
  })),
})

interface Asked {
  cycle: PlanningCycle | null
  query: PlanningQuery
  today: Day
  timeZone: string
}

/** How a sprint went, or any period: what it began with, what came and went, and what was left each day. */
export function sprintReport(rows: readonly PlanningRow[], { cycle, query, today, timeZone }: Asked): SprintReport {
  const startOf = (day: Day) => instantIn(timeZone, day, '00:00').toISOString()
  const now = new Date().toISOString()
  const endOf = (day: Day) => [startOf(addDays(day, 1)), now].toSorted()[0]!
  const lastDay = query.to || today
  const from = cycle?.opened_at ?? startOf(query.from || addDays(lastDay, -13))
  const to = cycle ? (cycle.closed_at ?? now) : endOf(lastDay)
  const location = query.location ?? ''
  const list = cycle ? (cycle.list ?? null) : location.startsWith('list:') ? location.slice(5) : null

  const changeUntil = (instant: string) => sprintScopeChange(rows, list, from, instant, cycle)
  const { committed, added, removed, completed, remaining, changes } = changeUntil(to)

  const first = cycle?.start || query.from || addDays(lastDay, -13)
  const last = cycle?.end || lastDay
  const length = Math.min(MOST_DAYS, daysBetween(first, last) + 1)
  const days = Array.from({ length }, (_, at) => {
    const day = addDays(first, at)
    const left = 1 - (at + 1) / length
    const ideal = { idealTasks: committed.length * left, idealPoints: pointsOf(committed) * left }
    const isKnown = startOf(day) < to
    // The very end is what the sprint closed with, not what was left of it then.
    const then = isKnown ? changeUntil([endOf(day), to].toSorted()[0]!).remaining : null
    return { day, tasks: then && then.length, points: then && pointsOf(then), ...ideal }
  })
  return {
    cycle,
    from,
    to,
    committed: partOf(committed),
    added: partOf(added),
    removed: partOf(removed),
    completed: partOf(completed),
    remaining: partOf(remaining),
    changes: partOf(changes),
    days,
  }
}
