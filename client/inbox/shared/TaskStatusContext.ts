import { createContext } from 'react'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

interface TaskStatuses {
  /** By the ids of the tasks. */
  statuses: ReadonlyMap<string, StatusRecord>
  /** They are on their way. */
  isLoading: boolean
}

/** How far the tasks are of which rows tell. Where nobody looks that up, rows do without it. */
export const TaskStatusContext = createContext<TaskStatuses | null>(null)
