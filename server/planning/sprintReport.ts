import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import type { PlanningCycle, PlanningRow } from '#common/planning/planningData.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import type { ScopePart, SprintReport } from '#common/planning/planningReport.ts'
import { leftAt, type ScopeEntry, sprintScopeChange } from '#common/planning/sprintScopeChange.ts'
import { dayIn } from '#server/planning/dayIn.ts'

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

/** The days of a sprint, with those on which it ran before and after what was planned. */
function daysOf({ start, end, status, opened_at, closed_at }: PlanningCycle, today: Day, timeZone: string) {
  if (status === 'planned') return [start, end] as const
  const dayOf = dayIn(timeZone)
  const [opened, closed] = [dayOf(opened_at), closed_at ? dayOf(closed_at) : today]
  return [opened < start ? opened : start, closed > end ? closed : end] as const
}

/** From when to when a sprint is looked at: without one, the last two weeks or the days that were chosen. */
export function sprintWindow({ cycle, query, today, timeZone }: Asked) {
  const startOf = (day: Day) => instantIn(timeZone, day, '00:00').toISOString()
  const now = new Date().toISOString()
  const endOf = (day: Day) => [startOf(addDays(day, 1)), now].toSorted()[0]!
  const until = query.to || today
  const [first, last] = cycle ? daysOf(cycle, today, timeZone) : [query.from || addDays(until, -13), until]
  const { location = '' } = query
  const list = cycle ? (cycle.list ?? null) : location.startsWith('list:') ? location.slice(5) : null
  const from = cycle?.opened_at ?? startOf(first)
  const to = cycle ? (cycle.closed_at ?? now) : endOf(last)
  const length = Math.max(1, Math.min(MOST_DAYS, daysBetween(first, last) + 1))
  const days = Array.from({ length }, (_, at) => addDays(first, at))
  return { list, cycle, from, to, days, ends: days.filter(day => startOf(day) < to).map(endOf) }
}

/** How a sprint went, or any period: what it began with, what came and went, and what was left each day. */
export function sprintReport(
  rows: readonly PlanningRow[],
  { days, ends, ...window }: ReturnType<typeof sprintWindow>,
): SprintReport {
  const { committed, ...change } = sprintScopeChange(rows, window)
  const left = leftAt(rows, window, ends)
  const points = pointsOf(committed)
  /** How many days there were for it: what comes after them was not planned. */
  const planned = window.cycle ? days.filter(day => day <= window.cycle!.end).length : days.length
  return {
    cycle: window.cycle,
    from: window.from,
    to: window.to,
    committed: partOf(committed),
    added: partOf(change.added),
    removed: partOf(change.removed),
    completed: partOf(change.completed),
    remaining: partOf(change.remaining),
    changes: partOf(change.changes),
    days: days.map((day, at) => {
      const ideal = Math.max(0, 1 - (at + 1) / planned)
      const { tasks, points: pointsLeft } = left[at] ?? { tasks: null, points: null }
      return { day, tasks, points: pointsLeft, idealTasks: committed.length * ideal, idealPoints: points * ideal }
    }),
  }
}
