import { requestChange } from '#client/core/data/requestChange.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/workspaces/functions.ts'

export const {
  createWorkspaceUsers,
  manageMembership,
  setMembershipAccess,
  updateMembershipPermissions,
  withdrawInvitation,
} = callable(functions)

const pathOf = (workspaceId: string) => `/workspaces/${encodeURIComponent(workspaceId)}`

const change = <Answer>(workspaceId: string, path: string, input = {}) =>
  requestChange<Answer>('POST', pathOf(workspaceId) + path, input, workspaceId)

export const transferOwnership = (workspaceId: string, email: string) =>
  change<RecordOf<'Workspace'>>(workspaceId, '/transfer-ownership', { email })

export const resetMemberPassword = (workspaceId: string, membershipId: string) =>
  change<{ temporary_password: string }>(workspaceId, `/members/${encodeURIComponent(membershipId)}/reset-password`)
