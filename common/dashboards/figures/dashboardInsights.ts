import { byName } from '#common/core/byName.ts'

/** Charts of meetings, which are counted by themselves. */
export const MEETING_CHART_IDS = [
  'calendar-flow',
  'calendar-mix',
  'upcoming-meetings',
  'meeting-duration',
  'meeting-responses',
  'organizer-load',
  'accepted-meetings',
] as const

export const isMeetingChart = (chart: string | { id: string }) =>
  (MEETING_CHART_IDS as readonly string[]).includes(typeof chart === 'string' ? chart : chart.id)

/** The tasks of a list or a space. Those that lie in none are under "". */
export interface WorkBucket {
  id: string
  name: string
  open: number
  completed: number
  /** Each open task is in one of these three: "soon" is what is due within a week, today among it. */
  overdue: number
  soon: number
  otherOpen: number
  dueToday: number
  unscheduled: number
  unassigned: number
}

export interface ValueRow {
  id: string
  name: string
  value: number
}

const MOST_ROWS = 8

/** Those with the most of something, and none that have nothing of it. */
const topBy = (buckets: readonly WorkBucket[], measure: (bucket: WorkBucket) => number) =>
  buckets
    .filter(bucket => measure(bucket) > 0)
    .toSorted((one, other) => measure(other) - measure(one) || byName(one, other))
    .slice(0, MOST_ROWS)

const valuesBy = (buckets: readonly WorkBucket[], counter: 'open' | 'dueToday' | 'unscheduled' | 'unassigned') =>
  topBy(buckets, bucket => bucket[counter]).map(({ id, name, [counter]: value }): ValueRow => ({ id, name, value }))

/** Where most of the open work presses. */
const atRisk = (buckets: readonly WorkBucket[]) =>
  buckets
    .filter(({ open }) => open > 0)
    .toSorted((one, other) => other.overdue + other.soon - one.overdue - one.soon || other.open - one.open)
    .slice(0, MOST_ROWS)

const inAll = ({ open, completed }: WorkBucket) => open + completed

/** What widgets and charts show of spaces and lists. */
export const buildWorkInsightRows = (spaces: readonly WorkBucket[], lists: readonly WorkBucket[]) => ({
  spaceRiskRows: atRisk(spaces),
  listRiskRows: atRisk(lists),
  spaceCompletionRows: topBy(spaces, inAll),
  listCompletionRows: topBy(lists, inAll),
  openBySpaceRows: valuesBy(spaces, 'open'),
  openByListRows: valuesBy(lists, 'open'),
  dueTodayBySpaceRows: valuesBy(spaces, 'dueToday'),
  unassignedBySpaceRows: valuesBy(spaces, 'unassigned'),
  unscheduledRows: valuesBy(spaces, 'unscheduled'),
})
