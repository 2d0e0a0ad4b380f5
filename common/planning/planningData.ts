import type { Day } from '#common/core/days.ts'

/** What reports on the past go by: a change of one of these fields, with its values before and after. */
export interface PlanningEvent {
  at: string
  /** The day of that where the reader is. */
  day: Day
  /** Of the status only whether it meant that the task was done. */
  field: 'list_id' | 'status' | 'sprint_id' | 'sprint_backlog' | 'story_points' | 'parent_task_id' | 'exists'
  from: unknown
  to: unknown
}

/** How a task stood when the sprint of a list was opened or closed. */
export interface PlanningBoundary {
  list: string
  cycle: string
  boundary: 'open' | 'close'
  completed: boolean
  points: number | null
}

/** A task, as planning looks at it. A text that is missing is empty, and days are those of whoever reads. */
export interface PlanningRow {
  id: string
  /** The task was deleted, or put away before it was done: nothing counts but its hours, and that it was in a sprint. */
  isGone?: true
  title: string
  task_number?: number
  task_code?: string
  task_type: string
  status: string
  priority: string
  list_id: string
  space_id: string
  parent_task_id: string
  /** By e-mail. */
  assignees: string[]
  /** Time that people logged. */
  logs: { email: string; day: Day; seconds: number }[]
  /** Time that the task itself holds, besides these. */
  tracked_seconds: number | null
  start_date: Day
  due_date: Day
  /** When it was due at first. Delays are counted from here. */
  original_due: Day
  created: string
  created_day: Day
  completed: boolean
  /** Since when no sprint counts it as completed, though nothing is left to do: it was called off. Empty if it always was. */
  called_off_at?: string
  completed_day: Day
  /** All days on which somebody finished it: it may have been opened again. */
  completion_days: Day[]
  activity_day: Day
  updated_date: string
  /** In minutes, today and at first. */
  estimate: number | null
  original_estimate: number | null
  points: number | null
  /** In percent, if somebody has said it. */
  progress: number | null
  blocked: boolean
  /** Left out of the sprints of its list. */
  backlog: boolean
  sprint_id: string
  boundaries: PlanningBoundary[]
  /** The oldest first. */
  events: PlanningEvent[]
}

/** A sprint of a list, or with `kind` "scrum" one of a space. */
export interface PlanningCycle {
  id: string
  kind?: 'scrum'
  status?: string
  goal: string
  start: Day
  end: Day
  opened_at: string
  closed_at: string | null
  /** Where it is. */
  list?: string
  space: string
  name?: string
}

export interface PlanningData {
  today: Day
  lists: { id: string; name: string; space: string; folder: string }[]
  teams: { id: string; members: string[] }[]
  cycles: PlanningCycle[]
  rows: PlanningRow[]
  /** False if the reader may not see all the hours: nobody can say then how good the estimates were. */
  full_time_scope: boolean
}
