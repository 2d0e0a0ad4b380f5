import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { completeAttachmentUpload, createPendingAttachment } from '#client/core/files/uploadEntries.ts'
import { uploadFile } from '#client/core/files/uploads.ts'
import { deleteStoredAttachment } from '#client/files/shared/storedFiles.ts'
import type { UploadTarget } from '#client/files/shared/uploadFiles.tsx'

/** Uploads a recording, and puts it into the list of an editor when the server has it. */
export async function uploadRecording(
  editor: string,
  { purpose, workspaceId, taskId }: UploadTarget,
  note: File,
  signal: AbortSignal,
) {
  const answer = await uploadFile({ file: note, purpose, signal, workspace_id: workspaceId, task_id: taskId })
  const ready = completeAttachmentUpload(createPendingAttachment(note), answer, note)
  if (signal.aborted) void deleteStoredAttachment(ready).catch(() => {}) // else it goes at night
  signal.throwIfAborted()
  getAttachmentStore(editor).setAttachments(entries => [...entries, ready])
}
