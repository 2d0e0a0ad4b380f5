import { emitEntityChange } from '#client/core/data/changes.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { submitTaskUpdate, type TaskPatch } from '#client/core/tasks/taskWrites.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/sprints/functions.ts'

const calls = callable(functions)
export const { sprintCommand, changeSprint, startSprint, saveScrumEvent, legacySources, readFollowedSprints } = calls
export const planSprint = asRequest('SPRINT', calls.planSprint, ({ space_id, name }) => ({ subject: space_id, name }))

/** Whoever has moved many tasks in one go sees at once where they are: else their lists would gather the changes for a while. */
const showingTasks =
  <Input, Answer>(move: (input: Input) => Promise<Answer>) =>
  async (input: Input) => {
    const answer = await move(input)
    emitEntityChange('Task', 'updated', null)
    return answer
  }
export const closeSprint = showingTasks(
  asRequest('SPRINT_END', calls.closeSprint, ({ sprint_id }) => ({ subject: sprint_id })),
)
export const reconcileLegacy = showingTasks(calls.reconcileLegacy)

/** Changes what a task is planned for. */
export const planTask = (
  task: RecordOf<'Task'>,
  patch: Pick<TaskPatch, 'sprint_id' | 'sprint_backlog' | 'story_points' | 'backlog_order'>,
) => submitTaskUpdate(task.id, { ...patch, workspace_id: task.workspace_id }, { ...task })
