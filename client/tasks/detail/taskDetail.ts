import { createContext, use } from 'react'
import type { TaskSnapshot } from '#client/core/tasks/createTaskEditStore.ts'
import type { TaskPatch } from '#client/core/tasks/taskWrites.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { TaskCapabilities } from '#common/tasks/taskCapabilities.ts'

export type TaskDetailTab = 'overview' | 'subtasks' | 'action' | 'time' | 'activity'

export interface SaveOptions {
  /** The task as it was when the person began to type, if that is not what shows now. */
  base?: TaskSnapshot
}

/** What leads to a certain place in a task, as its address says. */
export interface TaskTarget {
  commentId?: string | null
  rootCommentId?: string | null
  /** Shows the first reply that is new to the person, which may be an earlier one. */
  isUnread?: boolean
  /** What to do at once, such as "comment". */
  action?: string | null
  /** Tells from each other the times at which somebody was led to the same place. */
  turn?: number
}

export interface TaskDetail {
  /** As it is now, with what this person has just changed and what others do to it. */
  task: RecordOf<'Task'>
  /** False while only what its list knew of it shows. */
  isWhole: boolean
  capabilities: TaskCapabilities
  /** It is put away: of a closed task only its status can change, and of an archived one nothing. */
  isLocked: boolean
  /** Those that it can have. */
  statuses: readonly StatusRecord[]
  /**
   * Changes the task. It asks before something is taken away, shows the change at once, and says by itself what went
   * wrong. Answers null if the task stays as it was.
   */
  saveTaskPatch: (patch: TaskPatch, options?: SaveOptions) => Promise<RecordOf<'Task'> | null>
  showTab: (tab: TaskDetailTab) => void
  /** Leaves the task at once, as when it is deleted. */
  leave: () => void
  target: TaskTarget
  /** Leads to another place in the task. */
  goTo: (target: TaskTarget) => void
}

export const TaskDetailContext = createContext<TaskDetail | null>(null)

/** The open task, for all parts of its detail. */
export function useTaskDetail() {
  const detail = use(TaskDetailContext)
  if (!detail) throw new Error('useTaskDetail is for the parts of an open task')
  return detail
}
