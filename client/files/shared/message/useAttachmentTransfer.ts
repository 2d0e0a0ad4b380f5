import { useEffect, useEffectEvent, useMemo, useState, useSyncExternalStore } from 'react'
import { attachmentDownloadUrl, attachmentFileName, normalizeAttachment } from '#client/core/files/attachments.ts'
import { fileCacheKey } from '#client/core/files/fileIdentity.ts'
import { getTransferProgressStore } from '#client/core/files/transferProgress.ts'
import { useText } from '#client/files/shared/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

// Few messages have files, and fewer are saved.
const load = () => import('#client/files/saved/saveAttachment.ts')

/** How far a file is on its way to the device, the same in every place that shows it. */
export function useAttachmentTransfer(file: object) {
  const t = useText()
  const [address, name] = [attachmentDownloadUrl(file), attachmentFileName(file)]
  const key = fileCacheKey(address, name)
  const store = useMemo(() => getTransferProgressStore(key), [key])
  const { state: current, received, total } = useSyncExternalStore(store.subscribe, store.getSnapshot)
  const isSaved = useIsSaved(file, key)
  const kept = isSaved ? ('ready' as const) : ('idle' as const)
  const state = current === 'loading' || current === 'error' ? current : kept
  const label = { loading: t('Cancel download'), error: t('Retry download'), idle: t('Download'), ready: t('Save As') }
  const save = () =>
    store.start(
      async (signal, onProgress) => (await load()).saveAttachment(file, signal, onProgress),
      normalizeAttachment(file).size,
    )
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

/** Whether the device has a copy of the file. */
function useIsSaved(file: object, key: string) {
  const [savedKey, setSavedKey] = useState('')
  const follow = useEffectEvent(async (signal: AbortSignal) => {
    const { followSavedCopy } = await load()
    if (signal.aborted) return
    const stop = followSavedCopy(file, isSaved => setSavedKey(isSaved ? key : ''))
    signal.addEventListener('abort', stop)
  })
  const isStored = attachmentDownloadUrl(file) !== '#'
  useEffect(() => {
    if (!isStored) return
    const watching = new AbortController()
    follow(watching.signal).catch(() => {}) // then it counts as one that is not there
    return () => watching.abort()
  }, [key, isStored])
  return savedKey === key
}
