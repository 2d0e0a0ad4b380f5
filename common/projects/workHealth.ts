import type { Day } from '#common/core/days.ts'
import type { Records } from '#common/core/records.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import { isTaskClosed, isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { taskDueBucket } from '#common/tasks/taskVocabulary.ts'

type Task = Partial<
  Pick<
    Records['Task'],
    'status' | 'due_date' | 'is_archived' | 'is_closed' | 'is_completed' | 'blocker_count' | 'time_estimate_minutes'
  >
>

interface Project {
  /** `count`: so many that are alike. */
  tasks?: readonly (Task & { count?: number })[]
  milestones?: readonly Pick<Records['ProjectMilestone'], 'status' | 'due_date'>[]
  risks?: readonly Pick<Records['ProjectRisk'], 'status' | 'severity'>[]
  budget?: Pick<Records['ProjectBudget'], 'allocated' | 'spent'>
  /** That of the person who asks. */
  today: Day
}

export interface WorkHealth {
  /** From 0 to 100. */
  score: number
  status: 'healthy' | 'at-risk' | 'critical'
  total: number
  open: number
  overdue: number
  blocked: number
  unscheduled: number
  missedMilestones: number
  highRisks: number
  /** How much of the budget is spent, in percent. */
  budgetRatio: number
  budgetOverrun: boolean
}

const blockedStatuses = ['blocked', 'stuck', 'on_hold']

/** How well a project is, by what usually goes wrong. */
export function classifyWorkHealth({ tasks = [], milestones = [], risks = [], budget, today }: Project): WorkHealth {
  const counted = tasks.filter(task => !task.is_archived && statusKey(task.status) !== 'archived')
  const open = counted.filter(task => !isTaskClosed(task) && !isTaskComplete(task))
  const bucketOf = (item: { due_date?: string | null }) =>
    taskDueBucket(item, today, date => date.toISOString().slice(0, 10))
  const sizeOf = (alike: readonly { count?: number }[]) => alike.reduce((sum, { count = 1 }) => sum + count, 0)
  const countDue = (bucket: string) => sizeOf(open.filter(task => bucketOf(task) === bucket))
  const [overdue, unscheduled] = [countDue('overdue'), countDue('unscheduled')]
  const isBlocked = (task: Task) => !!task.blocker_count || blockedStatuses.includes(statusKey(task.status))
  const blocked = sizeOf(open.filter(isBlocked))
  const isLate = (item: { status: string; due_date?: string | null }) =>
    item.status !== 'done' && bucketOf(item) === 'overdue'
  const missedMilestones = milestones.filter(isLate).length
  const highRisks = risks.filter(
    ({ status, severity }) => status !== 'done' && (severity === 'high' || severity === 'critical'),
  ).length
  const { allocated, spent } = budget ?? { allocated: 0, spent: 0 }
  const ratio = allocated > 0 ? spent / allocated : 0
  const budgetOverrun = spent > allocated

  const penalties = [
    Math.round(Math.min(25, Math.floor(unscheduled / 4)) * (open.length ? unscheduled / sizeOf(open) : 0)),
    Math.min(32, 4 * overdue),
    Math.min(20, 6 * blocked),
    Math.min(20, 8 * missedMilestones),
    Math.min(24, 6 * highRisks),
    budgetOverrun ? (allocated > 0 ? Math.min(25, Math.round((ratio - 1) * 100)) : 25) : 0,
  ]
  const score = Math.max(0, 100 - penalties.reduce((sum, penalty) => sum + penalty, 0))
  return {
    score,
    status: score >= 80 ? 'healthy' : score >= 60 ? 'at-risk' : 'critical',
    total: sizeOf(counted),
    open: sizeOf(open),
    overdue,
    blocked,
    unscheduled,
    missedMilestones,
    highRisks,
    budgetRatio: Math.round(ratio * 100),
    budgetOverrun,
  }
}
