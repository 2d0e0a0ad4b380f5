/*
 * Sends the administrators' changes to the server and passes each stored record on to the rest of
 * the client. Saving goes through show, which waits for the record and publishes it as a confirmed
 * update; a failed save publishes nothing and rejects to the caller.
 */
import { publishEntityChange } from '#client/core/data/changes.ts'
import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { workspaces } from '#client/core/data/workspaces.ts'
import { request } from '#client/core/http/httpClient.ts'
import * as functions from '#common/admin/functions.ts'
import * as chat from '#common/chat/functions.ts'
import type { Kind, Patch, RecordOf } from '#common/core/records.ts'

const called = callable(functions)

/** Shows what the server has stored at once, before it tells of the change. */
async function show<K extends Kind>(kind: K, saving: Promise<RecordOf<K>>) {
  const record = await saving
  publishEntityChange(kind, 'updated', record, 'confirmed', record.id)
  return record
}

/**
 * Taken from the first parameter of the callable function, so the wrappers below follow its
 * signature.
 */
type Input<Name extends keyof typeof called> = Parameters<(typeof called)[Name]>[0]

export const saveSharingRules = (changes: Input<'saveSharingRules'>) =>
  show('WorkspaceSecurity', called.saveSharingRules(changes))
/**
 * Publishes the same kind as the sharing rules, since both return the WorkspaceSecurity record.
 */
export const saveSecurityPolicy = (changes: Input<'saveSecurityPolicy'>) =>
  show('WorkspaceSecurity', called.saveSecurityPolicy(changes))
export const saveWorkSchedule = (schedule: Input<'saveWorkSchedule'>) =>
  show('WorkspaceSchedule', called.saveWorkSchedule(schedule))

/**
 * Handed on without show, as counting stores no record to publish.
 */
export const { countOldMessages } = callable(chat)

export const saveWorkspaceConfig = (changes: Input<'saveWorkspaceConfig'>) =>
  show('WorkspaceConfig', called.saveWorkspaceConfig(changes))
export const saveEmailIntegration = (config: Input<'saveEmailIntegration'>) =>
  show('WorkspaceEmailConfig', called.saveEmailIntegration(config))
export const { sendTestEmail } = called

export const saveWorkspace = (id: string, changes: Patch<'Workspace'>) =>
  show('Workspace', workspaces.update(id, changes))

/** What new accounts of the workspace begin with. */
export async function saveAccessPassword(workspaceId: string, customPassword: string) {
  // Encoding keeps an id with a slash in it within one segment of the path.
  const path = `/workspaces/${encodeURIComponent(workspaceId)}/auth`
  const options = { requestWorkspaceId: workspaceId }
  const saved = await show('Workspace', request('PATCH', path, { customPassword }, undefined, options))
  // Reached only after the save has succeeded and its record is published.
  invalidateAllReads()
  return saved
}
