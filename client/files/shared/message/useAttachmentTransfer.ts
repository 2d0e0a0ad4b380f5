import { useMemo, useSyncExternalStore } from 'react'
import {
  attachmentDownloadUrl,
  attachmentFileName,
  type FileFacts,
  normalizeAttachment,
} from '#client/core/files/attachments.ts'
import { fileCacheKey } from '#client/core/files/fileIdentity.ts'
import { getTransferProgressStore } from '#client/core/files/transferProgress.ts'
import { useText } from '#client/files/shared/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

/** How far a file is on its way to the device, the same in every place that shows it. */
export function useAttachmentTransfer(file: FileFacts) {
  const t = useText()
  const [address, name] = [attachmentDownloadUrl(file), attachmentFileName(file)]
  const key = fileCacheKey(address, name)
  const store = useMemo(() => getTransferProgressStore(key), [key])
  const { state, received, total } = useSyncExternalStore(store.subscribe, store.getSnapshot)
  const label = { loading: t('Cancel download'), error: t('Retry download'), idle: t('Download'), ready: t('Download') }
  const save = () =>
    store.start(async (signal, onProgress) => {
      const { downloadFile } = await import('#client/core/files/downloads.ts') // few messages have files, and fewer are saved
      return downloadFile(address, name, { signal, onProgress })
    }, size)
  const { size } = normalizeAttachment(file)
  return {
    state,
    label: label[state],
    received,
    total,
    /** Begins, or calls off what has begun. */
    toggle: () =>
      state === 'loading' ? store.cancel() : void attempt(save, { failed: t('The file could not be saved') }),
  }
}
export type AttachmentTransfer = ReturnType<typeof useAttachmentTransfer>
