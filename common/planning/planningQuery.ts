import type { Day } from '#common/core/days.ts'

/** What a planning report can show, in the order in which it is offered. */
export const PLANNING_VIEWS = [
  'health',
  'time',
  'workload',
  'progress',
  'accuracy',
  'delivery',
  'flow',
  'quality',
  'sprint',
  'gantt',
] as const
export type PlanningView = (typeof PLANNING_VIEWS)[number]

export const PLANNING_GROUPS = ['list', 'space', 'person', 'status', 'priority', 'type'] as const
export type PlanningGroupKind = (typeof PLANNING_GROUPS)[number]

/** What is asked of the planned work. The address of the report keeps each of these, as "p_" and its name. */
export interface PlanningQuery {
  view?: PlanningView
  /** Which date puts a task into the period: due, start, completed, created, scheduled, logged, or another word for none. */
  basis?: string
  /** The period, with both ends. */
  from?: Day
  to?: Day
  /** What a task must be, such as "overdue", and further ones of these with commas between them. */
  signal?: string
  also?: string
  /** What was chosen in a chart, as JSON: see `ChartChoice`. `chart_label` says it to people. */
  chart?: string
  chart_label?: string
  /** People in several teams (__multiple), in none (__none), or in exactly one. */
  exclusive_team?: string
  /** "capacity": the report shows what one person has to do, `capacity_person`. */
  detail?: string
  capacity_person?: string
  /** How many days count as soon, or as quiet. */
  threshold?: number
  /** "no_list", or "list:", "folder:" or "space:" and an id. */
  location?: string
  /** By e-mail, or __none for what nobody has. */
  person?: string
  team?: string
  type?: string
  /** Stands in the title or the number. */
  search?: string
  group?: PlanningGroupKind
  /** A cycle of a list or a sprint of a space by its id, or "period" for any days. */
  cycle?: string
  unit?: 'tasks' | 'points' | 'hours'
  /** How long the parts are into which a period is cut. */
  bucket?: 'day' | 'week' | 'month'
  /** False leaves subtasks out. */
  subtasks?: boolean
}

/** In this order they stand in the address. */
export const PLANNING_QUERY_KEYS = [
  'view',
  'basis',
  'from',
  'to',
  'signal',
  'chart',
  'chart_label',
  'exclusive_team',
  'detail',
  'capacity_person',
  'threshold',
  'location',
  'person',
  'team',
  'type',
  'search',
  'group',
  'cycle',
  'unit',
  'bucket',
  'also',
] as const satisfies (keyof PlanningQuery)[]

/** What somebody chose in a chart. The empty text stands for no list and for nobody. */
export interface ChartChoice {
  statuses?: string[]
  lists?: string[]
  spaces?: string[]
  people?: string[]
  priorities?: string[]
  updatedBefore?: string
  updatedOn?: Day
  completedOn?: Day
  laterOrUnscheduled?: Day
}
