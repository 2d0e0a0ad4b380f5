import { byName } from '#common/core/byName.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { isRecord } from '#common/core/isRecord.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

export const CHART_MEASURES = ['all', 'completed', 'overdue', 'completion-rate'] as const
export type ChartMeasure = (typeof CHART_MEASURES)[number]

export const CHART_GROUPS = ['status', 'list', 'space', 'month'] as const
export type ChartGroup = (typeof CHART_GROUPS)[number]

/** A chart that somebody has built. */
export interface DashboardChartSpec {
  /** Begins with "custom-". */
  id: string
  name: string
  measure: ChartMeasure
  group: ChartGroup
  display?: 'auto' | 'bars' | 'columns' | 'ring' | 'trend'
  /** Charts of something other than tasks say so here. */
  source?: string
}

export const isCustomChartSpec = (value: unknown): value is DashboardChartSpec =>
  isRecord(value) &&
  typeof value.id === 'string' &&
  value.id.startsWith('custom-') &&
  typeof value.name === 'string' &&
  (CHART_MEASURES as readonly unknown[]).includes(value.measure) &&
  (CHART_GROUPS as readonly unknown[]).includes(value.group)

/** What a report has to be asked for the tasks of a measure. */
export const measureSignal = (measure: ChartMeasure) =>
  measure === 'completed' || measure === 'overdue' ? measure : ''

export interface TaskChartRequest {
  /** Where the person is: their months count. */
  timeZone: string
  group: ChartGroup
  measure: ChartMeasure
  /** Only the tasks of this list. */
  project?: string
}

/** The tasks of a measure that share a status, a list, a space, or the month in which they were made. */
export interface TaskChartGroup {
  /** The status as tasks store it, an id, a month such as "2025-03", or `OTHERS`. Empty for none. */
  key: string
  /** Which these others are. */
  keys?: string[]
  /** Of a list or a space. */
  name?: string
  count: number
  completed: number
}

export interface TaskChartRow {
  key: string
  name: string
  short: string
  /** Null where there is nothing of which to say how much is done. */
  value: number | null
  /** For how much is done of how many. */
  completed?: number
  taskCount?: number
  /** All that is drawn as one: several statuses may have the same name, and the last row holds what is left. */
  keys: string[]
}

/** "50% (1 / 2)" */
export function completionText({ value, completed = 0, taskCount }: TaskChartRow, language: Language) {
  if (!taskCount || value === null) return '—'
  const write = (number: number) => formatNumber(number, language)
  return `${formatNumber(value / 100, language, { style: 'percent' })} (${write(completed)} / ${write(taskCount)})`
}

/** Months are the Gregorian ones in every language: the axis of a chart counts them. */
export const monthLabel = (month: string, language: Language) =>
  formatDate(`${month}-15`, language, { calendar: 'gregory', month: 'short', year: 'numeric' })

export const monthAfter = (month: string, by: 1 | -1) => {
  const [year = 0, number = 0] = month.split('-').map(Number)
  return new Date(Date.UTC(year, number - 1 + by, 1)).toISOString().slice(0, 7)
}

/** Months without tasks lie between others as a fall to nothing and a rise again: one or two of them say so. */
function fillGaps(rows: TaskChartRow[], toRow: (month: string) => TaskChartRow) {
  return rows.flatMap((row, at) => {
    const before = rows[at - 1]
    if (!before) return [row]
    const [first, last] = [monthAfter(before.key, 1), monthAfter(row.key, -1)]
    if (first > last) return [row]
    return [...new Set([first, last])].map(toRow).concat(row)
  })
}

/** More nobody could tell apart. */
export const MOST_ROWS = 8
/** The last row, which stands for the rest. */
export const OTHERS = 'others'

interface Options {
  group: ChartGroup
  measure: ChartMeasure
  language: Language
  statusName: (status: string) => string
  /** The names of the last row, and of what lies nowhere. */
  other: string
  unlisted: string
}

/** What a chart draws: one row for each name, at most eight, or one for each month. */
export function groupTaskChartRows(
  groups: readonly TaskChartGroup[],
  { group, measure, language, statusName, other, unlisted }: Options,
): TaskChartRow[] {
  const isRate = measure === 'completion-rate'
  const nameOf = ({ key, name }: TaskChartGroup) => {
    if (group === 'month') return monthLabel(key, language)
    if (group === 'status') return statusName(key)
    return key === OTHERS ? other : name || unlisted
  }
  const sizeOf = (parts: readonly TaskChartGroup[]) => parts.reduce((sum, { count }) => sum + count, 0)
  const toRow = (key: string, name: string, parts: readonly TaskChartGroup[]): TaskChartRow => {
    const size = sizeOf(parts)
    const completed = parts.reduce((sum, part) => sum + part.completed, 0)
    const value = isRate ? (size ? Math.round((completed * 100) / size) : null) : size
    const keys = parts.flatMap(part => part.keys ?? part.key)
    return { key, name, short: name, value, ...(isRate && { completed, taskCount: size }), keys }
  }
  // Spaces may write the same status in several ways.
  const rows = [...groupBy(groups, each => (group === 'status' ? nameOf(each) : each.key))].map(([key, alike]) => ({
    key,
    name: nameOf(alike[0]!),
    alike,
    size: sizeOf(alike),
  }))
  const draw = ({ key, name, alike }: (typeof rows)[number]) => toRow(key, name, alike)
  if (group === 'month') {
    const inOrder = rows.toSorted((one, another) => (one.key < another.key ? -1 : 1))
    return fillGaps(inOrder.map(draw), month => toRow(month, monthLabel(month, language), []))
  }
  const isRest = ({ key }: { key: string }) => Number(key === OTHERS && group !== 'status')
  const bySize = rows.toSorted(
    (one, another) => isRest(one) - isRest(another) || another.size - one.size || byName(one, another),
  )
  if (bySize.length <= MOST_ROWS) return bySize.map(draw)
  const rest = bySize.splice(MOST_ROWS - 1).flatMap(({ alike }) => alike)
  return [...bySize.map(draw), toRow(OTHERS, other, rest)]
}
