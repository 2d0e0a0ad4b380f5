import { taskCodeFromPath } from '#client/core/navigation/entityLinkPaths.ts'
import { productDomains } from '#client/core/navigation/productHosts.ts'
import { taskCodeFromTasksHost } from '#client/core/navigation/taskAddresses.ts'

const hasDomains = !!productDomains.primary || !!productDomains.alternate

/** The id or the code of the task to which a pasted address leads, or an empty text. */
export function taskIdFromLink(text: string, baseUrl = window.location.origin) {
  const link = text.trim()
  if (!link || /\s/.test(link) || !URL.canParse(link, baseUrl)) return ''
  const { protocol, username, password, pathname, searchParams, origin, hostname } = new URL(link, baseUrl)
  if (!/^https?:$/.test(protocol) || username || password) return ''
  if (/\/taskpermalink\/?$/i.test(pathname))
    return ['task_id', 'taskId', 'id'].map(name => searchParams.get(name)?.trim()).find(Boolean) ?? ''
  if (origin === new URL(baseUrl).origin) return taskCodeFromPath(pathname)
  return hasDomains ? taskCodeFromTasksHost(pathname, hostname) : ''
}

/** The task to which a pasted address leads, if it is one of this workspace. */
export async function resolveTaskLink<Task extends { workspace_id?: string | null }>(
  text: string,
  loadTask: (idOrCode: string) => Promise<Task | null | undefined>,
  workspaceId?: string | null,
) {
  const token = taskIdFromLink(text)
  const task = token && (await loadTask(token))
  if (!task) return null
  return workspaceId && task.workspace_id && task.workspace_id !== workspaceId ? null : task
}
