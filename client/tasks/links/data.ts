import { invalidateAfterWrite } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/links/functions.ts'

export const { unlinkTasks } = callable(functions, {
  unlinkTasks: {
    plan: ({ kind, link_id }) => ({ entity: kind, action: 'deleted', id: link_id }),
    invalidate: ({ kind }) => invalidateAfterWrite(kind),
  },
})
