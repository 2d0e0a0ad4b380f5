import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { request } from '#client/core/http/httpClient.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/workspaces/functions.ts'

export const { createWorkspaceUsers, manageMembership, updateMembershipPermissions } = callable(functions)

const pathOf = (workspaceId: string) => `/workspaces/${encodeURIComponent(workspaceId)}`

/** Open views hear of it from the server. */
async function change<Answer>(workspaceId: string, path: string, input = {}) {
  const options = { requestWorkspaceId: workspaceId }
  const answer = await request<Answer>('POST', pathOf(workspaceId) + path, input, undefined, options)
  invalidateAllReads()
  return answer
}

export const transferOwnership = (workspaceId: string, email: string) =>
  change<RecordOf<'Workspace'>>(workspaceId, '/transfer-ownership', { email })

export const resetMemberPassword = (workspaceId: string, membershipId: string) =>
  change<{ temporary_password: string }>(workspaceId, `/members/${encodeURIComponent(membershipId)}/reset-password`)
