import { useRef, useState, useSyncExternalStore } from 'react'
import { attachmentDownloadUrl, attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { getAttachmentStore, runUploadQueue } from '#client/core/files/attachmentStore.ts'
import { downloadFile } from '#client/core/files/downloads.ts'
import { openFile } from '#client/core/files/openFile.ts'
import {
  applyAttachmentUploadProgress,
  completeAttachmentUpload,
  createPendingAttachment,
  formatProgressText,
  isAttachmentUploading,
  type UploadEntry,
} from '#client/core/files/uploadEntries.ts'
import { integrations } from '#client/core/files/uploads.ts'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'

const { UploadFile, DeleteFile } = integrations.Core

// No record holds these files, so the tab has to remember them.
const STORAGE_KEY = 'kit:files'
const store = getAttachmentStore(STORAGE_KEY)
store.setAttachments(JSON.parse(tabStorage.get(STORAGE_KEY) ?? '[]') as UploadEntry[])
store.subscribe(() => {
  const ready = store.getSnapshot().filter(entry => !isAttachmentUploading(entry))
  tabStorage.set(STORAGE_KEY, JSON.stringify(ready))
})

const drop = (id: string) => store.setAttachments(list => list.filter(entry => entry.id !== id))

async function upload([file, entry]: readonly [File, UploadEntry]) {
  const controller = new AbortController()
  store.controllers.set(entry.id, controller)
  try {
    const answer = await UploadFile({
      file,
      purpose: 'room_file',
      signal: controller.signal,
      onUploadProgress: event => store.setAttachments(list => applyAttachmentUploadProgress(list, entry.id, event)),
    })
    const ready = completeAttachmentUpload(entry, answer, file)
    store.setAttachments(list => list.map(other => (other.id === entry.id ? ready : other)))
  } catch (error) {
    drop(entry.id)
    if (!isAbortError(error)) throw error
  } finally {
    store.controllers.delete(entry.id)
  }
}

async function remove(entry: UploadEntry) {
  store.controllers.get(entry.id)?.abort()
  const { storageProvider, storageKey, deleteToken } = entry
  if (storageProvider && storageKey && deleteToken) await DeleteFile({ storageProvider, storageKey, deleteToken })
  drop(entry.id)
}

export default function Files() {
  const entries = useSyncExternalStore(store.subscribe, store.getSnapshot)
  const input = useRef<HTMLInputElement>(null)
  const [error, setError] = useState<unknown>()
  const attempt = (work: Promise<unknown>) => {
    setError(undefined)
    work.catch(setError)
  }

  const choose = (files: File[]) => {
    const chosen = files.map(file => [file, createPendingAttachment(file)] as const)
    store.setAttachments(list => [...list, ...chosen.map(([, entry]) => entry)])
    attempt(runUploadQueue(chosen, upload))
  }

  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-md md:w-2/3">
      <input
        ref={input}
        type="file"
        multiple
        hidden
        onChange={({ target }) => {
          choose([...(target.files ?? [])])
          target.value = '' // so that the same file can be chosen again
        }}
      />
      <Button className="justify-self-start" onClick={() => input.current?.click()}>
        {say('Upload files', 'بارگذاری پرونده', 'Dosya yükle')}
      </Button>
      {entries.map(entry => (
        <div key={entry.id} className="flex flex-wrap items-center gap-sm">
          <span className="me-auto max-w-1/3 truncate" dir="auto">
            {entry.name}
          </span>
          {isAttachmentUploading(entry) ? (
            <>
              <Progress className="w-1/4" value={entry.upload_progress} aria-label={entry.name ?? ''} />
              <span className="type-caption text-muted">{stateOf(entry)}</span>
            </>
          ) : (
            <>
              <Button
                size="sm"
                variant="outline"
                onClick={() => attempt(openFile(attachmentMediaUrl(entry), entry.name, entry.type))}
              >
                {say('Open', 'باز کردن', 'Aç')}
              </Button>
              <Button
                size="sm"
                variant="outline"
                onClick={() => attempt(downloadFile(attachmentDownloadUrl(entry), entry.name))}
              >
                {say('Download', 'دانلود', 'İndir')}
              </Button>
            </>
          )}
          <Button size="sm" variant="ghost" onClick={() => attempt(remove(entry))}>
            {say('Remove', 'برداشتن', 'Kaldır')}
          </Button>
        </div>
      ))}
      <ErrorNotice error={error} />
    </div>
  )
}

function stateOf({ upload_progress, upload_waiting, upload_finalizing }: UploadEntry) {
  if (upload_waiting) return say('Waiting for update', 'در انتظار به‌روزرسانی', 'Güncelleme bekleniyor')
  if (upload_finalizing) return say('Finalizing upload…', 'در حال نهایی کردن…', 'Yükleme tamamlanıyor…')
  return formatProgressText(upload_progress, say('Uploading', 'در حال بارگذاری', 'Yükleniyor'))
}
