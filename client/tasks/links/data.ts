import { invalidateAfterWrite } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { taskNumberFromPath } from '#client/core/navigation/entityLinkPaths.ts'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'
import * as functions from '#common/links/functions.ts'

export const { unlinkTasks, getTaskByNumber } = callable(functions, {
  unlinkTasks: {
    plan: ({ kind, link_id }) => ({ entity: kind, action: 'deleted', id: link_id }),
    invalidate: ({ kind }) => invalidateAfterWrite(kind),
  },
})

/** The task that a link names by its id, by its code, or as old links do. */
export async function findLinkedTask(token: string) {
  const numbered = taskNumberFromPath(token)
  return numbered ? (await getTaskByNumber(numbered)).task : taskAccess.resolveLink(token)
}
