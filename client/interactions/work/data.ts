import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/interactions/work/functions.ts'

export const {
  getSharedWork,
  createContainer,
  updateContainer,
  reorderContainers,
  archiveContainer,
  restoreContainer,
  deleteContainer,
  updateContainerAccess,
  moveFolderIn,
  shareTask,
  updateSharedTask,
} = callable(functions)
