import { callable } from '#client/core/data/serverFunctions.ts'
import { uploadFile } from '#client/core/files/uploads.ts'
import * as functions from '#common/transfer/functions.ts'
import * as people from '#common/workspaces/functions.ts'

export const { startWorkspaceImport } = callable(functions)
export const { createWorkspaceUsers, manageMembership } = callable(people)

/** Sends a text packed, since tables and backups are long and full of repetitions. */
export async function sendPacked(text: string, workspace_id: string) {
  const packed = new Blob([text]).stream().pipeThrough(new CompressionStream('gzip'))
  const file = await new Response(packed).blob()
  const { storage_key = '' } = await uploadFile({ file, workspace_id, purpose: 'workspace_import' })
  return storage_key
}
