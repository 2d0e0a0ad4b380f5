import { callable } from '#client/core/data/serverFunctions.ts'
import { request } from '#client/core/http/httpClient.ts'
import * as admin from '#common/admin/functions.ts'
import * as functions from '#common/usage/functions.ts'
import type { WorkspaceSms, WorkspaceSmsChange } from '#common/usage/workspaceSms.ts'

export const { saveAiUsage } = callable(admin)
export const { getWorkspaceCounts, getSmsUsage, getServiceContacts, saveServiceContacts } = callable(functions)

const pathOf = (workspaceId: string) => `/workspaces/${encodeURIComponent(workspaceId)}/sms`

export const workspaceSms = {
  get: (workspaceId: string) => request<WorkspaceSms>('GET', pathOf(workspaceId)),
  save: (workspaceId: string, change: WorkspaceSmsChange) => request<WorkspaceSms>('PUT', pathOf(workspaceId), change),
}
