import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What is asked about a task over any page, and outlives the menu in which it was chosen. */
export interface TaskQuestion {
  asks: 'where it goes' | 'where it is copied' | 'what it goes into' | 'whether subtasks are copied'
  task: RecordOf<'Task'>
  /** Where the copy goes, if not beside the task. */
  copyTo?: string
  /** The task is about to go from where it shows. */
  onLeave?: () => void
}
export const askAboutTask = createDialog<TaskQuestion>(() => import('#client/tasks/actions/TaskQuestions.tsx'))

export interface TaskFieldChoice {
  task: RecordOf<'Task'>
  field: 'assignee_emails' | 'task_type'
  /** Where it opens in the window. */
  at: { x: number; y: number }
}

/** Changes a field of a task that has no room for it. */
export const openTaskField = createDialog<TaskFieldChoice>(() => import('#client/tasks/actions/TaskFieldMenu.tsx'))

/** Opens how a task repeats. */
export const openRepeat = createDialog<{ task: RecordOf<'Task'> }>(
  () => import('#client/tasks/sections/repeat/RepeatTask.tsx'),
)

export interface TaskSurroundings {
  /** Where the title can be changed in place. */
  onRename?: () => void
  /** Where subtasks can be written below it. */
  onAddSubtask?: () => void
  /** Where in the window a list has opened its menu. What an open task shows by itself is offered there too. */
  at?: { x: number; y: number }
  /** Where columns can be added: see `TaskTable`. */
  columnScope?: string
  /** The task is about to go from where it shows. */
  onLeave?: () => void
}

export interface TaskMenu extends TaskSurroundings {
  task: RecordOf<'Task'>
  at: { x: number; y: number }
}

/** Opens the menu of a task beside the pointer, or wherever it was asked for. */
export const openTaskMenu = createDialog<TaskMenu>(() => import('#client/tasks/actions/TaskContextMenu.tsx'))
