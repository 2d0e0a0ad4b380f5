/*
 * Turns operator actions into requests under `/platform-admin`, through the helpers of
 * `serviceCalls.ts`. Single answers go through `read` and come back as the server gave them, while
 * `readList` turns an answer that is no array into an empty list. Writes use `send` rather than
 * `change`, so they do not invalidate reads held elsewhere. Ids are put in with `at`, which
 * encodes them: 'a/b' stays one path part as 'a%2Fb'.
 */
import { at, read, readList, send } from '#client/core/services/serviceCalls.ts'

/** What the operators of the platform see and do. */
export const platformAdmin = {
  getMaintenance: () => read('/platform-admin/maintenance'),
  updateMaintenance: (enabled: boolean) => send('PATCH', '/platform-admin/maintenance', { enabled }),
  getOverview: () => read('/platform-admin/overview'),
  getHealth: () => read('/platform-admin/health'),
  // An empty cursor becomes undefined, which axios leaves out of the query.
  getAudit: (cursor?: string) => readList('/platform-admin/audit', { cursor: cursor || undefined }),

  getWorkspaceChoices: () => read('/platform-admin/workspaces', { page: 'choices' }),
  // `page` stays 1 for further pages too; it is `after` that moves on. The same address serves the
  // choices and the full list, told apart by `page`.
  getWorkspacePage: (q: string, after?: string, signal?: AbortSignal) =>
    read('/platform-admin/workspaces', { page: 1, q, after }, { signal }),
  getWorkspaces: () => readList('/platform-admin/workspaces'),
  createWorkspace: (workspace?: object) => send('POST', '/platform-admin/workspaces', workspace),
  getWorkspace: (id: string) => read(at`/platform-admin/workspaces/${id}`),
  updateWorkspaceStatus: (id: string, status: string) =>
    send('PATCH', at`/platform-admin/workspaces/${id}/status`, { status }),
  updateWorkspaceAuth: (id: string, settings?: object) =>
    send('PATCH', at`/platform-admin/workspaces/${id}/auth`, settings),
  addWorkspaceMember: (id: string, member?: object) =>
    send('POST', at`/platform-admin/workspaces/${id}/memberships`, member),
  getWorkspaceMembers: (id: string, q: string, after?: string, signal?: AbortSignal) =>
    read(at`/platform-admin/workspaces/${id}/members`, { q, after }, { signal }),
  getWorkspaceMemberAccess: (id: string, memberId: string, signal?: AbortSignal) =>
    read(at`/platform-admin/workspaces/${id}/members/${memberId}/access`, undefined, { signal }),

  getUsers: () => readList('/platform-admin/users'),
  createUser: (user?: object) => send('POST', '/platform-admin/users', user),
  getUser: (id: string) => read(at`/platform-admin/users/${id}`),
  updateUserStatus: (id: string, status: string) => send('PATCH', at`/platform-admin/users/${id}/status`, { status }),
  resetUserPassword: (id: string) => send('POST', at`/platform-admin/users/${id}/reset-password`),

  getBugReports: () => readList('/platform-admin/bug-reports'),
  // The note is sent even when none is given, as an empty string.
  updateBugReportStatus: (id: string, status: string, note = '') =>
    send('PATCH', at`/platform-admin/bug-reports/${id}/status`, { status, note }),
}
