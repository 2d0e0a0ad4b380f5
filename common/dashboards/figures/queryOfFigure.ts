import { addDays, type Day } from '#common/core/days.ts'
import {
  type DashboardChartSpec,
  measureSignal,
  type TaskChartRow,
} from '#common/dashboards/figures/dashboardTaskChart.ts'
import type { WorkRows } from '#common/dashboards/figures/workRows.ts'
import type { ChartChoice, PlanningQuery } from '#common/planning/planningQuery.ts'

type RowSet = Exclude<keyof WorkRows, 'signalCounts'>
type RowOf<Of extends RowSet> = WorkRows[Of][number]

/** What counts as one series of a row: a part of its bar, or its whole value. */
export type FigureSeries = string

interface Moment {
  /** The day of the person who asks, and when the figures were counted. */
  today: Day
  countedAt: Date
}

/** The days that a list or a space counts as soon begin today and end before this one. */
const weekEnd = (today: Day) => addDays(today, 7)

const dueIn = (from: Day, to?: Day): PlanningQuery => ({ basis: 'due', from, to })

const dueQueries: Record<string, (today: Day) => PlanningQuery> = {
  overdue: () => ({ signal: 'overdue' }),
  dueToday: today => ({ signal: 'open', ...dueIn(today, today) }),
  next7Days: today => ({ signal: 'open', ...dueIn(addDays(today, 1), addDays(weekEnd(today), -1)) }),
  later: today => ({ signal: 'open', ...dueIn(weekEnd(today)) }),
  noDueDate: () => ({ signal: 'no_due' }),
}

export const choose = (choice: ChartChoice, query: PlanningQuery = {}): PlanningQuery => ({
  ...query,
  chart: JSON.stringify(choice),
})

/** The signal of a part of a list's or a space's bar, and when its tasks are due. */
function partOfPlace(series: FigureSeries, today: Day): PlanningQuery {
  if (series === 'all') return {}
  const signal = series === 'completed' || series === 'overdue' ? series : 'open'
  return { signal, ...(series === 'soon' && dueIn(today, addDays(weekEnd(today), -1))) }
}

const places: { [Of in RowSet]?: { kind: 'spaces' | 'lists'; query?: (today: Day) => PlanningQuery } } = {
  spaceRiskRows: { kind: 'spaces' },
  spaceCompletionRows: { kind: 'spaces' },
  openBySpaceRows: { kind: 'spaces' },
  dueTodayBySpaceRows: { kind: 'spaces', query: today => dueIn(today, today) },
  unassignedBySpaceRows: { kind: 'spaces', query: () => ({ signal: 'no_owner' }) },
  unscheduledRows: { kind: 'spaces', query: () => ({ signal: 'no_due' }) },
  listRiskRows: { kind: 'lists' },
  listCompletionRows: { kind: 'lists' },
  openByListRows: { kind: 'lists' },
}

/** The same for one of the numbers that people ask for first. */
export const queryOfSignal = (signal: 'open' | 'overdue' | 'dueToday' | 'completed', today: Day): PlanningQuery =>
  signal === 'dueToday' ? { signal: 'open', ...dueIn(today, today) } : { signal }

/** What a report has to be asked to list exactly the tasks that a figure counts. */
export function queryOfFigure<Of extends RowSet>(
  set: Of,
  row: RowOf<Of>,
  { today, countedAt }: Moment,
  series: FigureSeries = 'value',
): PlanningQuery {
  const place = places[set]
  if (place) {
    const { id } = row as RowOf<'spaceRiskRows'>
    const choice = { [place.kind]: [id], ...(series === 'otherOpen' && { laterOrUnscheduled: weekEnd(today) }) }
    return choose(choice, { ...partOfPlace(series, today), ...place.query?.(today) })
  }
  const { key } = row as { key: string }
  switch (set) {
    case 'duePressureRows':
    case 'personalDueRows':
      return dueQueries[key]!(today)
    case 'statusRows':
    case 'myStatusRows':
      return choose({ statuses: (row as RowOf<'statusRows'>).statuses })
    case 'reviewBlockedRows':
      return choose({ statuses: (row as RowOf<'reviewBlockedRows'>).statuses }, { signal: 'open' })
    case 'priorityRows':
      return choose({ priorities: (row as RowOf<'priorityRows'>).priorities }, { signal: 'open' })
    case 'peopleRows':
      return choose({ people: [key] }, { signal: 'open' })
    case 'staleRows':
      return choose(
        { updatedBefore: new Date(countedAt.getTime() - Number(key) * 86_400_000).toISOString() },
        { signal: 'open' },
      )
    case 'calendarDays':
      // Only today's row has what is late.
      if (series === 'overdue') return { signal: 'overdue', ...(key !== today && choose({ statuses: [] })) }
      return { signal: 'open', ...dueIn(key, key) }
    default:
      if (series === 'created') return { basis: 'created', from: key, to: key }
      return choose(series === 'completed' ? { completedOn: key } : { updatedOn: key })
  }
}

const lastDay = (month: string) => {
  const [year, number] = month.split('-').map(Number)
  return new Date(Date.UTC(year!, number!, 0)).toISOString().slice(0, 10)
}

/** The same of a chart that somebody has built: of one row, or of all for the number in a ring's middle. */
export function queryOfChart(
  { measure, group }: Pick<DashboardChartSpec, 'measure' | 'group'>,
  rows: readonly TaskChartRow[],
): PlanningQuery {
  const query: PlanningQuery = { signal: measureSignal(measure) || undefined }
  const [first, last] = [rows[0], rows.at(-1)]
  if (!first || !last) return query
  if (group === 'month') return { ...query, basis: 'created', from: `${first.key}-01`, to: lastDay(last.key) }
  const kind = { status: 'statuses', list: 'lists', space: 'spaces' }[group]
  return choose({ [kind]: rows.flatMap(({ keys }) => keys) }, query)
}
