import { DEFAULT_TASK_TYPES } from '#common/tasks/types/taskTypes.ts'
import type { Writes } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

/** Gives a new workspace the types that tasks can have there. */
export async function createTaskTypes(inside: Writes, workspace: string) {
  for (const type of DEFAULT_TASK_TYPES)
    await inside.create('TaskType', { id: fixedId(workspace, 'task-type', type.value), ...type, description: '' })
}
