import { daysBetween, toDayKey } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  describeTaskPriority,
  type PriorityLevel,
  type TaskPriority,
  taskPriorityLevel,
} from '#common/tasks/priorities.ts'
import { isTaskClosed, isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { taskDueDateKey } from '#common/tasks/taskVocabulary.ts'

// What deserves somebody's attention first, and how full their day is. A task is due on a day, wherever people are: `today`
// is theirs, such as "2024-05-01".

type Task = Partial<RecordOf<'Task'>> & { title: string; is_favorite?: boolean; dependencies?: unknown }

const PRIORITY_FOCUS_WEIGHTS: Record<PriorityLevel, number> = {
  urgent: 42,
  high: 28,
  medium: 18,
  normal: 12,
  low: 5,
}
const BLOCKED_STATUS_KEYS = ['blocked', 'stuck', 'on_hold']
const DAY = 86_400_000

/** How important a task is, by the priorities of its workspace. */
const importanceOf = (task: Partial<Task>, priorities: readonly TaskPriority[]) =>
  describeTaskPriority(taskPriorityLevel(task), 'en', priorities).level

const isOpen = (task: Task) => !isTaskComplete(task) && !isTaskClosed(task)
const dayOf = (task: Task) => taskDueDateKey(task, toDayKey)

/** How pressing a task is. What is done or put away is not at all. */
export function focusScore(task: Task, today: string, priorities: readonly TaskPriority[]) {
  if (!isOpen(task)) return -1000
  const { is_favorite, dependencies, created_date, status } = task
  const due = dayOf(task)
  let score = PRIORITY_FOCUS_WEIGHTS[importanceOf(task, priorities)]
  if (due) {
    const days = daysBetween(today, due)
    if (days < 0) score += Math.min(60, 35 - 4 * days)
    else score += days < 1 ? 28 : days < 3 ? 18 : days < 7 ? 8 : 0
  } else score -= 4
  if (BLOCKED_STATUS_KEYS.includes((status ?? '').trim().toLowerCase().replace(/\s+/g, '_'))) score += 16
  if (is_favorite) score += 8
  if (Array.isArray(dependencies)) score += Math.min(12, 3 * dependencies.length)
  const age = created_date ? (Date.parse(today) - Date.parse(created_date)) / DAY : 0
  score += Math.min(8, Math.max(0, age / 14))
  return Math.round(score * 10) / 10
}

/** The most pressing ones first, then by day and by name. */
export function rankFocusTasks<Each extends Task>(
  tasks: readonly Each[],
  priorities: readonly TaskPriority[],
  { limit = 5, today = toDayKey(new Date()) } = {},
) {
  return tasks
    .map(task => ({ task, score: focusScore(task, today, priorities), due: dayOf(task) || '9999-12-31' }))
    .filter(({ score }) => score > -1000)
    .sort(
      (one, other) =>
        other.score - one.score || one.due.localeCompare(other.due) || one.task.title.localeCompare(other.task.title),
    )
    .slice(0, limit)
    .map(({ task }) => task)
}

/** In minutes. Where nobody has said, important tasks probably take longer. */
export function taskEstimateMinutes(task: Partial<Task>, priorities: readonly TaskPriority[]) {
  const { time_estimate_minutes: minutes } = task
  if (minutes && minutes > 0) return Math.min(Math.round(minutes), 1440)
  return { urgent: 90, high: 60, medium: 30, normal: 30, low: 30 }[importanceOf(task, priorities)]
}

const levelOf = (ratio: number): 'critical' | 'warning' | 'busy' | 'healthy' =>
  ratio > 1.25 ? 'critical' : ratio > 1 ? 'warning' : ratio > 0.75 ? 'busy' : 'healthy'

/** What is due by the end of a day, overdue tasks among it, against the time that there is. */
export function estimateDayLoad(
  tasks: readonly Task[],
  priorities: readonly TaskPriority[],
  { capacityMinutes = 480, today = toDayKey(new Date()) } = {},
) {
  const due = tasks.filter(task => isOpen(task) && dayOf(task) && dayOf(task) <= today)
  return describeDayLoad({ tasks: due.length, plannedMinutes: sumEstimates(due, priorities) }, capacityMinutes)
}

/** How long tasks take together. `count`: so many that are alike. */
export const sumEstimates = (
  tasks: readonly (Partial<Task> & { count?: number })[],
  priorities: readonly TaskPriority[],
) => tasks.reduce((sum, { count = 1, ...task }) => sum + count * taskEstimateMinutes(task, priorities), 0)

/** What so much work is for a day. */
export function describeDayLoad(
  { tasks, plannedMinutes }: { tasks: number; plannedMinutes: number },
  capacityMinutes = 480,
) {
  const capacity = Math.max(capacityMinutes || 480, 30)
  const ratio = plannedMinutes / capacity
  return {
    tasks,
    plannedMinutes,
    capacityMinutes: capacity,
    utilization: Math.round(ratio * 100),
    level: levelOf(ratio),
    overCapacityMinutes: Math.max(plannedMinutes - capacity, 0),
  }
}
