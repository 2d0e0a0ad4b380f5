import { request } from '#client/core/http/httpClient.ts'
import { readKey, readThrough } from '#client/core/http/readThrough.ts'
import type { Answer } from '#client/core/services/serviceCalls.ts'

type Options = { signal?: AbortSignal } & Record<string, unknown>

/**
 * What the server has counted of many tasks. It is never served again, but all who ask at the same time share one
 * question, which ends when the last of them has gone.
 */
export const readTaskReport =
  (report: 'dashboard' | 'member-work' | 'work-report-scopes' | 'work-report') =>
  (workspaceId: string, { signal, ...wanted }: Options = {}) =>
    readThrough(
      readKey('read:task-report', report, { workspaceId, ...wanted }),
      shared =>
        request<Answer>('GET', `/entities/Task/${report}`, undefined, undefined, {
          params: { workspace_id: workspaceId, ...wanted },
          signal: shared,
          requestWorkspaceId: workspaceId,
        }),
      { signal },
    )
