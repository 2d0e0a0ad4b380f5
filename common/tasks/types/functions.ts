import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface TaskTypeForm {
  name: string
  icon?: string
  category?: string
  description?: string
}

export const addTaskType = change<(input: TaskTypeForm) => RecordOf<'TaskType'>>()

/** `base` is the revision that somebody has looked at. Tasks follow a new name by themselves. */
export const updateTaskType =
  change<(input: TaskTypeForm & { type_id: string; base?: string }) => RecordOf<'TaskType'>>()

/** Tasks of this type go on saying what they were. */
export const deleteTaskType = change<(input: { type_id: string }) => { id: string }>()
