import type { StoredFile } from '#client/chat/shared/files/storedFiles.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { submitTaskUpdate } from '#client/core/tasks/taskWrites.ts'

interface TaskId {
  id: string
  workspace_id?: string | null
}

/** Adds files to a task, also while it is closed. What others add at the same moment stays. */
export async function addTaskFiles({ id, workspace_id }: TaskId, files: readonly StoredFile[]) {
  const seen = taskEditStore.observed(id, workspace_id ?? undefined)
  const unsent = taskEditStore.pendingPatch({ id, workspace_id }, ['attachments'])
  const attachments = (unsent.attachments as object[] | undefined) ?? seen?.attachments ?? []
  try {
    await submitTaskUpdate(id, { workspace_id, attachments: [...attachments, ...files] }, { ...seen, attachments })
  } catch (error) {
    if ((error as { code?: string }).code !== 'TASK_EDIT_PENDING') throw error // it is sent with the next connection
  }
}
