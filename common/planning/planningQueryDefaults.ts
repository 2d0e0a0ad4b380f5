/*
 * Completes a query before a report is made from it. The basis comes first, then the period of the
 * workload view or the cycle of the sprint view. What comes out is a new object or the given one,
 * which is never changed.
 */
import { addDays } from '#common/core/days.ts'
import type { PlanningCycle, PlanningData } from '#common/planning/planningData.ts'
import type { PlanningQuery, PlanningView } from '#common/planning/planningQuery.ts'

/** Says of a place whether it lies in a location, such as "folder:…". */
export function locate(location: string, { lists }: Pick<PlanningData, 'lists'>) {
  // Only the first colon divides: "list:a:b" is the kind "list" with the id "a:b". Without a colon
  // the id is empty.
  const [kind, id = ''] = location.split(/:(.*)/s)
  // A place knows its list and space but no folder, so the lists of the folder are gathered once,
  // before any place is asked about.
  const listsInside = new Set(lists.flatMap(list => (kind === 'folder' && list.folder === id ? list.id : [])))
  return ({ list, space }: { list?: string; space: string }) => {
    if (location === 'no_list') return !list
    if (kind === 'list') return list === id
    if (kind === 'space') return space === id
    return kind === 'folder' && listsInside.has(list ?? '')
  }
}

const isRunning = ({ closed_at, status }: PlanningCycle) => !closed_at && status !== 'planned'

const usualBasis: Partial<Record<PlanningView, string>> = {
  time: 'logged',
  accuracy: 'completed',
  flow: 'period',
  sprint: 'period',
  gantt: 'scheduled',
  workload: 'scheduled',
}

/** Fills in what a view of the report needs and nobody has chosen: a week of work, or the sprint that is running. */
export function planningQueryDefaults(
  { today, lists, cycles }: Pick<PlanningData, 'today' | 'lists' | 'cycles'>,
  query: PlanningQuery,
): PlanningQuery {
  const { view } = query
  const basis = query.basis || (view && usualBasis[view])
  // A view without a usual basis gets no `basis` key at all, rather than one that is undefined.
  const known = basis ? { ...query, basis } : query
  if (view === 'workload' && !query.from && !query.to && today)
    return { ...known, from: today, to: addDays(today, 6), basis: 'scheduled' }
  if (view !== 'sprint' || query.cycle) return known
  const isInside = query.location ? locate(query.location, { lists }) : () => true
  // The latest opened comes first, so `find` meets the newest running sprint, and `here[0]` is the
  // newest if none runs.
  const here = cycles
    .filter(isInside)
    .toSorted((one, other) => (one.opened_at < other.opened_at ? 1 : one.opened_at > other.opened_at ? -1 : 0))
  return { ...known, cycle: (here.find(isRunning) ?? here[0])?.id ?? 'period' }
}
