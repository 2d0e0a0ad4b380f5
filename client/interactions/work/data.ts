import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/interactions/work/functions.ts'

const server = callable(functions)
export const {
  getSharedWork,
  listRoutedTasks,
  updateContainer,
  reorderContainers,
  archiveContainer,
  restoreContainer,
  deleteContainer,
  updateContainerAccess,
  moveFolderIn,
  shareTask,
  updateSharedTask,
} = server
export const createContainer = asRequest('SHARED_PLACE', server.createContainer, ({ id, name }) => ({
  subject: id,
  name,
}))
