import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/tasks/types/functions.ts'

export const { addTaskType, updateTaskType, deleteTaskType } = callable(functions)
