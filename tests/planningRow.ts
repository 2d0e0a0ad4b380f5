import type { PlanningData, PlanningRow } from '#common/planning/planningData.ts'

/** An open task that nobody has said anything about, made on the first of January 2025. */
export const planningRow = (row: Partial<PlanningRow>): PlanningRow => ({
  id: 'task',
  title: row.id ?? 'task',
  task_type: '',
  status: 'todo',
  priority: '',
  list_id: 'list',
  space_id: 'space',
  parent_task_id: '',
  assignees: [],
  logs: [],
  tracked_seconds: null,
  start_date: '',
  due_date: '',
  original_due: '',
  created: '2025-01-01T09:00:00.000Z',
  created_day: '2025-01-01',
  completed: false,
  completed_day: '',
  completion_days: [],
  activity_day: '2025-01-09',
  updated_date: '',
  estimate: null,
  original_estimate: null,
  points: null,
  progress: null,
  blocked: false,
  backlog: false,
  sprint_id: '',
  boundaries: [],
  events: [],
  ...row,
})

/** These on the tenth of January. */
export const planningData = (rows: Partial<PlanningRow>[], data: Partial<PlanningData> = {}): PlanningData => ({
  today: '2025-01-10',
  lists: [{ id: 'list', name: 'List', space: 'space', folder: 'folder' }],
  teams: [],
  cycles: [],
  full_time_scope: true,
  rows: rows.map(planningRow),
  ...data,
})
