import { textIn } from '#client/chat/shared/files/copy.ts'
import { deleteStoredAttachment, type StoredFile, toStoredFile } from '#client/chat/shared/files/storedFiles.ts'
import { type AttachmentStore, getAttachmentStore, runUploadQueue } from '#client/core/files/attachmentStore.ts'
import {
  applyAttachmentUploadProgress,
  completeAttachmentUpload,
  createPendingAttachment,
  isAttachmentUploading,
  type UploadEntry,
} from '#client/core/files/uploadEntries.ts'
import { uploadFile } from '#client/core/files/uploads.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { UploadPurpose } from '#common/files/uploads.ts'

export interface UploadTarget {
  purpose: UploadPurpose
  workspaceId?: string | null
  taskId?: string
  /** Gives the file to the record that is to hold it; then it leaves the list. Without this it waits there to be sent. */
  onUploaded?: (file: StoredFile) => Promise<unknown>
}

/** Uploads files into the list of an editor. It goes on while the editor is closed, and says by itself what has failed. */
export async function uploadFiles(key: string, files: readonly File[], target: UploadTarget) {
  const store = getAttachmentStore(key)
  const uploads = files.map(file => {
    const preview = file.type.startsWith('image/') ? { local_preview_url: URL.createObjectURL(file) } : {}
    return { file, entry: createPendingAttachment(file, preview), controller: new AbortController() }
  })
  for (const { entry, controller } of uploads) store.controllers.set(entry.id, controller)
  store.setAttachments(entries => [...entries, ...uploads.map(({ entry }) => entry)])
  await runUploadQueue(uploads, upload => sendOne(key, upload, target))
}

interface Upload {
  file: File
  entry: UploadEntry
  controller: AbortController
}

async function sendOne(key: string, { file, entry, controller: { signal } }: Upload, target: UploadTarget) {
  const store = getAttachmentStore(key)
  const { purpose, workspaceId, taskId, onUploaded } = target
  try {
    signal.throwIfAborted()
    const answer = await uploadFile({
      file,
      purpose,
      signal,
      workspace_id: workspaceId,
      task_id: taskId,
      onUploadProgress: event =>
        signal.aborted || store.setAttachments(entries => applyAttachmentUploadProgress(entries, entry.id, event)),
    })
    const ready = completeAttachmentUpload(entry, answer, file)
    if (signal.aborted) return void deleteStoredAttachment(ready).catch(() => {}) // else it goes at night
    if (onUploaded) {
      await onUploaded(toStoredFile(ready))
      forgetEntry(key, entry.id)
    } else store.setAttachments(entries => entries.map(other => (other.id === entry.id ? ready : other)))
  } catch (error) {
    forgetEntry(key, entry.id)
    if (!signal.aborted) tellOfFailure(error, file, () => uploadFiles(key, [file], target))
  } finally {
    store.controllers.delete(entry.id)
    store.releaseIfIdle()
  }
}

function tellOfFailure(error: unknown, file: File, retry: () => unknown) {
  const t = textIn(getUiLanguage())
  toast({
    variant: 'destructive',
    title: t('“{0}” could not be uploaded', file.name),
    description: localizeUiError(error),
    action: <ToastAction onClick={() => void retry()}>{t('Try again')}</ToastAction>,
  })
}

function forgetEntry(key: string, id: string) {
  const store = getAttachmentStore(key)
  const preview = store.getSnapshot().find(entry => entry.id === id)?.local_preview_url
  store.setAttachments(entries => entries.filter(entry => entry.id !== id))
  if (preview) URL.revokeObjectURL(preview)
}

/** Takes a file out of the list, whether it is still on its way or waits there. */
export function removeUpload(key: string, id: string) {
  const store = getAttachmentStore(key)
  const entry = store.getSnapshot().find(entry => entry.id === id)
  store.cancelledIds.add(id)
  store.controllers.get(id)?.abort()
  forgetEntry(key, id)
  if (entry?.upload_status === 'ready') void deleteStoredAttachment(entry).catch(() => {})
}

/**
 * Gives the files to what is being sent, once they have all arrived. If that fails, or one of them does not arrive, the
 * others are back in the list.
 */
export async function sendUploads<Sent>(key: string, send: (files: StoredFile[]) => Sent | Promise<Sent>) {
  const store = getAttachmentStore(key)
  await waitForUploads(store)
  const entries = store.getSnapshot()
  store.setAttachments([])
  try {
    const sent = await send(entries.map(toStoredFile))
    for (const { local_preview_url } of entries) if (local_preview_url) URL.revokeObjectURL(local_preview_url)
    return sent
  } catch (error) {
    store.setAttachments(since => [...entries, ...since])
    throw error
  }
}

function waitForUploads(store: AttachmentStore) {
  const wanted = store.getSnapshot().map(({ id }) => id)
  return new Promise<void>((resolve, reject) => {
    function look() {
      const entries = store.getSnapshot()
      const isThere = (id: string) => entries.some(entry => entry.id === id)
      const isMissing = wanted.some(id => !isThere(id) && !store.cancelledIds.has(id))
      if (!isMissing && entries.some(isAttachmentUploading)) return
      stop()
      if (isMissing) reject(new Error('A file could not be uploaded, so nothing was sent.'))
      else resolve()
    }
    const stop = store.subscribe(look)
    look()
  })
}
