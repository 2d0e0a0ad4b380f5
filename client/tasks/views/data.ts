import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/tasks/views/functions.ts'

export const { createView, updateView, deleteView } = callable(functions, {
  updateView: {
    plan: ({ view_id: id, ...patch }) => ({
      entity: 'View',
      action: 'updated',
      id,
      patch,
      recordIn: answer => answer.view,
    }),
  },
  deleteView: { plan: ({ view_id: id }) => ({ entity: 'View', action: 'deleted', id }) },
})
