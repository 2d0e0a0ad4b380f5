/*
 * Makes the server functions for views callable from the client, where updating and deleting also
 * come with a plan of what happens to the View record. Creating goes through asRequest instead,
 * with the scope as its subject.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/tasks/views/functions.ts'

const server = callable(functions, {
  updateView: {
    // The id is taken out and the rest is the patch: view_id 'v1' with name 'A' gives the id 'v1'
    // and the patch { name: 'A' }.
    plan: ({ view_id: id, ...patch }) => ({
      entity: 'View',
      action: 'updated',
      id,
      patch,
      // The answer wraps the record, so the plan says where it is.
      recordIn: answer => answer.view,
    }),
  },
  deleteView: { plan: ({ view_id: id }) => ({ entity: 'View', action: 'deleted', id }) },
})
export const { updateView, deleteView } = server
export const createView = asRequest('VIEW', server.createView, ({ scope_id, name }) => ({ subject: scope_id, name }))
