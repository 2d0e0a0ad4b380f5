import type { Day } from '#common/core/days.ts'
import type { buildWorkInsightRows } from '#common/dashboards/figures/dashboardInsights.ts'

/** Open tasks by when they are due. */
export interface DueFigures {
  overdue: number
  today: number
  /** The rest of the week that begins today. */
  soon: number
  later: number
  unscheduled: number
}

export interface StatusFigure {
  /** As tasks store it: spaces may write the same status in several ways. */
  status: string
  open: number
  completed: number
}

/** How the work stands. Nothing is named here that a language or a workspace names. */
export interface WorkFigures {
  today: Day
  /** Whether this is all that the person may open, or their own work alone. */
  workspace_wide: boolean
  due: DueFigures
  personalDue: DueFigures
  completed: number
  statuses: StatusFigure[]
  myStatuses: StatusFigure[]
  /** Open tasks by what they store as priority. */
  priorities: { priority: string; count: number }[]
  /** Who has the most open tasks. "" is nobody. */
  people: { email: string; count: number }[]
  /** How many open tasks nobody has changed for 7, 14 and 30 days. */
  quiet: [number, number, number]
  /** From today on, a week. */
  days: { day: Day; due: number }[]
  /** Until today, a week. */
  trend: { day: Day; created: number; completed: number; updated: number }[]
  places: ReturnType<typeof buildWorkInsightRows>
}

export interface WorkFiguresRequest {
  /** Where the person is: their days count. */
  timeZone: string
  /** Only the tasks of this list. */
  project?: string
}
