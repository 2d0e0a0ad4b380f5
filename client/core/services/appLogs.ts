import { dedupeRequest } from '#client/core/http/dedupeRequest.ts'
import { request } from '#client/core/http/httpClient.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

/** Which pages people use, so that a new device begins in the workspace where they are most. */
export const appLogs = {
  /** A page that is opened again within the minute counts once: its address changes with every filter. */
  logUserInApp: (page: string) =>
    dedupeRequest(`visit:${getActiveWorkspaceId()}:${page}`, () => request('POST', '/app-logs', { page }), {
      cooldownMs: 60_000,
    }),
}
