import type { PlanningGroupKind, PlanningView } from '#common/planning/planningQuery.ts'

/** A column of the table of tasks. */
export type PlanningColumn =
  | 'list'
  | 'assignees'
  | 'start'
  | 'due'
  | 'completed_day'
  | 'findings'
  | 'progress'
  | 'expected'
  | 'estimate'
  | 'allocated'
  | 'logged'
  | 'spent'
  | 'difference'
  | 'delay'
  | 'slip'
  | 'points'

interface ViewPlan {
  /** What it counts of the tasks. Whoever chooses one sees these tasks. */
  signals: readonly string[]
  columns: readonly PlanningColumn[]
  /** By what it groups the work, unless the reader has chosen. */
  group?: PlanningGroupKind
  /** What it shows of each group. */
  measure?: 'tasks' | 'completed' | 'logged' | 'allocated' | 'progress'
  /** Shows how it went over time. */
  hasTrend?: boolean
}

/** What each view of the planning report says. */
export const planningViews: Record<PlanningView, ViewPlan> = {
  health: {
    signals: [
      'open',
      'overdue',
      'at_risk',
      'due_soon',
      'blocked',
      'behind',
      'over_estimate',
      'effort_pace',
      'quiet',
      'no_log',
      'starting',
      'on_track',
    ],
    columns: ['list', 'assignees', 'due', 'findings'],
    group: 'list',
    measure: 'tasks',
  },
  time: {
    signals: ['logged', 'over_estimate', 'no_log', 'never_logged'],
    columns: ['assignees', 'logged', 'spent', 'estimate'],
    group: 'person',
    measure: 'logged',
    hasTrend: true,
  },
  workload: {
    signals: ['open', 'estimated', 'no_estimate', 'no_owner', 'overdue'],
    columns: ['assignees', 'start', 'due', 'estimate', 'allocated'],
    group: 'person',
    measure: 'allocated',
  },
  progress: {
    signals: ['on_track', 'behind', 'effort_pace', 'no_progress'],
    columns: ['assignees', 'progress', 'expected', 'due'],
    group: 'list',
    measure: 'progress',
  },
  accuracy: {
    signals: ['completed', 'no_estimate'],
    columns: ['assignees', 'estimate', 'spent', 'difference'],
    group: 'person',
    measure: 'completed',
  },
  delivery: {
    signals: ['completed', 'timely', 'late', 'overdue'],
    columns: ['assignees', 'due', 'completed_day', 'delay', 'slip'],
    group: 'list',
    measure: 'completed',
    hasTrend: true,
  },
  flow: {
    signals: ['open', 'completed', 'quiet', 'blocked'],
    columns: ['list', 'assignees', 'due', 'completed_day'],
    group: 'status',
    measure: 'tasks',
    hasTrend: true,
  },
  quality: {
    signals: ['incomplete', 'no_owner', 'no_start', 'no_due', 'no_estimate', 'no_progress', 'never_logged'],
    columns: ['list', 'assignees', 'findings'],
    group: 'list',
    measure: 'tasks',
  },
  sprint: { signals: [], columns: ['assignees', 'points', 'due', 'completed_day'] },
  gantt: { signals: [], columns: [] },
}
