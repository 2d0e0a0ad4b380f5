import { optimisticEntityCreate, optimisticEntityDelete } from '#client/core/data/optimisticChanges.ts'
import { invalidateAfterWrite } from '#client/core/data/readInvalidation.ts'
import { request } from '#client/core/http/httpClient.ts'
import { readThrough } from '#client/core/http/readThrough.ts'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import type { RecordOf } from '#common/core/records.ts'
import { linkBetween, linkKindOf, type LinkMode, type TaskLink } from '#common/links/taskLinks.ts'
import type { TaskCapabilities } from '#common/tasks/taskCapabilities.ts'

/** Whether somebody else reaches a task, and whether the signed-in person could let them. */
export interface TaskAccessCheck {
  hasAccess: boolean
  hasSpaceAccess?: boolean
  canShare?: boolean
  isIntern?: boolean
}

export interface TaskPermalink {
  path: string
  share_path: string
  task_code: string
}

/** As much of a task as a link to it shows. */
export type TaskReference = Pick<RecordOf<'Task'>, 'id' | 'title' | 'name' | 'status' | 'priority' | 'due_date'> & {
  task_code?: string
  task_number?: string | number
}

export interface BlockerSummary {
  blocked: boolean
  blockers: Pick<TaskReference, 'id' | 'title' | 'task_number'>[]
}

const MOST_REFERENCES = 100

const inSlices = (ids: string[], size: number) =>
  Array.from({ length: Math.ceil(ids.length / size) }, (_, index) => ids.slice(index * size, (index + 1) * size))

const pathOf = (taskId: string, part: string) => `/entities/Task/${encodeURIComponent(taskId)}/${part}`

/** A server that restarts or is busy gets a second chance, a moment later. */
async function tryTwice<Answer>(ask: () => Promise<Answer>) {
  try {
    return await ask()
  } catch (error) {
    const status = (error as { response?: { status: number } }).response?.status ?? 0
    const isPassing = !status || status === 408 || status === 429 || status >= 500
    if (!isPassing || isAbortError(error)) throw error
    await new Promise(resolve => setTimeout(resolve, 350))
    return ask()
  }
}

/** What is asked about tasks beside the tasks themselves. */
export const taskAccess = {
  /** Links a task with another, or changes the link that `previous` names. Open views show it at once. */
  async saveRelationship(
    { id, workspace_id }: { id: string; workspace_id?: string | null },
    targetId: string,
    mode: LinkMode,
    previous?: Pick<TaskLink, 'id' | 'mode'> | null,
  ) {
    const kind = linkKindOf(mode)
    const place = { workspace_id: workspace_id ?? undefined }
    const body = { target_id: targetId, mode, previous }
    const save = () =>
      optimisticEntityCreate(kind, { ...place, ...linkBetween(id, targetId, mode) }, mutationId =>
        request<RecordOf<typeof kind>>('POST', pathOf(id, 'relationships'), body, mutationId),
      )
    const answer = await (previous
      ? optimisticEntityDelete(linkKindOf(previous.mode), previous.id, place, save)
      : save())
    invalidateAfterWrite(kind)
    return answer
  },

  getPermalink: (taskId: string) => request<TaskPermalink>('POST', pathOf(taskId, 'permalink')),

  /** The task behind a link, by its id or its code. */
  resolveLink: (token: string) =>
    readThrough(
      `read:task-link:${token}`,
      signal =>
        request<RecordOf<'Task'>>(
          'GET',
          `/entities/Task/resolve-link/${encodeURIComponent(token)}`,
          undefined,
          undefined,
          { signal },
        ),
      { ttlMs: 2000, staleIfError: false },
    ),

  /** `isAnew`: whatever was answered before, or is on its way, may be wrong by now. */
  async getCapabilities(taskId: string, isAnew = false) {
    const id = taskId.trim()
    if (!id) throw new Error('Task capabilities require a task id')
    return readThrough(
      `read:task-capabilities:${id}`,
      signal =>
        tryTwice(() =>
          request<TaskCapabilities>('GET', pathOf(id, 'capabilities'), undefined, undefined, { signal, timeout: 8000 }),
        ),
      { ttlMs: 2000, staleIfError: false, forceFresh: isAnew, restart: isAnew },
    )
  },

  /** The reason says what the person is about to become, such as an assignee. */
  async checkUserAccess(taskId: string, email: string, { reason }: { reason?: string } = {}): Promise<TaskAccessCheck> {
    const user_email = email.trim().toLowerCase()
    if (!taskId || !user_email) return { hasAccess: false }
    return tryTwice(() => request('POST', pathOf(taskId, 'access-check'), { user_email, reason }))
  },

  async getReferences(ids: string[]) {
    const ask = (some: string[]) => request<TaskReference[]>('POST', '/entities/Task/references', { ids: some })
    return (await Promise.all(inSlices(ids, MOST_REFERENCES).map(ask))).flat()
  },

  getBlockers: (taskId: string) => request<BlockerSummary>('GET', pathOf(taskId, 'blockers')),
  /** What blocks any of the tasks that a view shows, by their ids. */
  getViewBlockers: (ids: string[], signal?: AbortSignal) =>
    request<Record<string, BlockerSummary>>('POST', '/entities/Task/view-blockers', { ids }, undefined, { signal }),

  /** How many subtasks there are in all, and right below the task. */
  async getSubtaskSummary(taskId: string) {
    const answer = taskId
      ? await request<{ count?: unknown; direct_count?: unknown }>('GET', pathOf(taskId, 'subtask-summary'))
      : {}
    const numberOf = (value: unknown) => Math.max(0, Number(value) || 0)
    return { count: numberOf(answer.count), direct_count: numberOf(answer.direct_count) }
  },
}
