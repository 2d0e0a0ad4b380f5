import { addDays } from '#common/core/days.ts'
import type { PlanningCycle, PlanningData } from '#common/planning/planningData.ts'
import type { PlanningQuery, PlanningView } from '#common/planning/planningQuery.ts'

/** The folder of a list, and all folders around that. */
export function folderLine(folder: string, parentOf: ReadonlyMap<string, string>) {
  const line: string[] = []
  for (let each = folder; each && !line.includes(each); each = parentOf.get(each) ?? '') line.push(each)
  return line
}

type Places = Pick<PlanningData, 'lists' | 'folders'>

/** Says of a place whether it lies in a location, such as "folder:…". */
export function locate(location: string, { lists, folders }: Places) {
  const [kind, id = ''] = location.split(/:(.*)/s)
  const parentOf = new Map(folders.map(({ id, parent }) => [id, parent]))
  const listsInside = new Set(
    kind === 'folder'
      ? lists.filter(({ folder }) => folderLine(folder, parentOf).includes(id)).map(list => list.id)
      : [],
  )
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
  { today, lists, folders, cycles }: Pick<PlanningData, 'today' | 'lists' | 'folders' | 'cycles'>,
  query: PlanningQuery,
  view = query.view,
): PlanningQuery {
  const basis = query.basis || (view && usualBasis[view])
  const known = basis ? { ...query, basis } : query
  if (view === 'workload' && !query.from && !query.to && today)
    return { ...known, from: today, to: addDays(today, 6), basis: 'scheduled' }
  if (view !== 'sprint' || query.cycle) return known
  const isInside = query.location ? locate(query.location, { lists, folders }) : () => true
  const here = cycles
    .filter(isInside)
    .toSorted((one, other) => (one.opened_at < other.opened_at ? 1 : one.opened_at > other.opened_at ? -1 : 0))
  return { ...known, cycle: (here.find(isRunning) ?? here[0])?.id ?? 'period' }
}
