import { callable } from '#client/core/data/serverFunctions.ts'
import { submitTaskUpdate, type TaskPatch } from '#client/core/tasks/taskWrites.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/sprints/functions.ts'

export const {
  sprintCommand,
  planSprint,
  changeSprint,
  startSprint,
  closeSprint,
  saveScrumEvent,
  legacySources,
  reconcileLegacy,
} = callable(functions)

/** Changes what a task is planned for. */
export const planTask = (
  task: RecordOf<'Task'>,
  patch: Pick<TaskPatch, 'sprint_id' | 'sprint_backlog' | 'story_points' | 'backlog_order'>,
) => submitTaskUpdate(task.id, { ...patch, workspace_id: task.workspace_id }, { ...task })
