import { requestChange } from '#client/core/data/requestChange.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/workspaces/functions.ts'

export const { createWorkspaceUsers, manageMembership, updateMembershipPermissions } = callable(functions)

const pathOf = (workspaceId: string) => `/workspaces/${encodeURIComponent(workspaceId)}`

const change = <Answer>(method: 'POST' | 'PATCH', workspaceId: string, path: string, input = {}) =>
  requestChange<Answer>(method, pathOf(workspaceId) + path, input, workspaceId)

/** What new accounts of the workspace begin with. */
export const updateWorkspaceAuth = (workspaceId: string, customPassword: string) =>
  change<RecordOf<'Workspace'>>('PATCH', workspaceId, '/auth', { customPassword })

export const transferOwnership = (workspaceId: string, email: string) =>
  change<RecordOf<'Workspace'>>('POST', workspaceId, '/transfer-ownership', { email })

export const resetMemberPassword = (workspaceId: string, membershipId: string) =>
  change<{ temporary_password: string }>(
    'POST',
    workspaceId,
    `/members/${encodeURIComponent(membershipId)}/reset-password`,
  )
