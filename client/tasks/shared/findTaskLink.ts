import { canonicalAppUrl } from '#client/core/navigation/appAddresses.ts'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'

/** The address of a task for others. `writeClipboardText` takes the promise. */
export async function findTaskLink(taskId: string) {
  const { share_path, path } = await taskAccess.getPermalink(taskId)
  return canonicalAppUrl('tasks', share_path || path)
}
