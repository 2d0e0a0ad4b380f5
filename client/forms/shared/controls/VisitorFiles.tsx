/*
 * Takes files from visitors and shows a tile for each at once, before the code that uploads them
 * is loaded. A file begins as a placeholder in the attachment store, is handed to `uploadFiles`,
 * and ends in the answer through `add`. The list on the page joins the stored answer with what the
 * store still holds.
 */
import '#client/files/shared/Files.css'
import { useRef, useState, useSyncExternalStore } from 'react'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { createPendingAttachment, isAttachmentUploading, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { whileConnected } from '#client/core/http/whileConnected.ts'
import { AttachmentUploadProgress } from '#client/files/shared/AttachmentUploadProgress.tsx'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { RemoveFile } from '#client/files/shared/RemoveFile.tsx'
import { useFileAnswer } from '#client/forms/shared/controls/useFileAnswer.ts'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { useEditableFormField } from '#client/ui/kit/FormField.tsx'

/** What sends files comes with the first one. */
const loadUploads = () => import('#client/files/shared/uploadFiles.tsx')

/** For people who are not signed in, and wait for no viewer: they know what they send. */
export default function VisitorFiles({ field, value, onChange, files }: FormControlProps) {
  const t = useText()
  const labelled = useEditableFormField()
  const input = useRef<HTMLInputElement>(null)
  const { stored, add, remove } = useFileAnswer(value, onChange)
  // Local pictures by the id of the sent file, so an image keeps its preview after it has moved
  // into the answer.
  const [pictures, setPictures] = useState<Record<string, string>>({})
  const key = `${files!.key}:${field.id}`
  const store = getAttachmentStore(key)
  const uploads = useSyncExternalStore(store.subscribe, store.getSnapshot)

  /** It stands there at once, also if what sends it can only come later. */
  async function send(file: File) {
    const entry = createPendingAttachment(file)
    // It goes by id, because a failed entry is replaced by a copy: the copy has the same id but is
    // another object.
    const leave = () => store.setAttachments(all => all.filter(({ id }) => id !== entry.id))
    store.setAttachments(all => [...all, entry])
    try {
      const { uploadFiles } = await whileConnected(loadUploads)
      // Cancelling while the code loads takes the entry out of the store, and then nothing may be
      // sent.
      if (!store.getSnapshot().includes(entry)) return // they have changed their mind
      // This is not awaited, so the placeholder leaves right after the call. The `catch` below is
      // for a failed load; a later rejection of the upload does not reach it.
      void uploadFiles(key, [file], {
        ...files!.target,
        async onUploaded(sent) {
          if (file.type.startsWith('image/')) setPictures(all => ({ ...all, [sent.id]: URL.createObjectURL(file) }))
          add(sent)
        },
      })
      leave()
    } catch {
      // Another try drops the old placeholder first, or the file would stand there twice.
      const upload_again = () => {
        leave()
        void send(file)
      }
      // An entry cancelled in the meantime matches nothing here, so it does not come back.
      store.setAttachments(all => all.map(each => (each === entry ? { ...each, upload_again } : each)))
    }
  }
  async function cancel({ id: gone }: { id?: string }) {
    // An upload with a controller is already running and has to be removed by the code that runs
    // it. A mere placeholder just leaves the list.
    if (store.controllers.has(gone!)) (await loadUploads()).removeUpload(key, gone!)
    else store.setAttachments(all => all.filter(({ id }) => id !== gone))
  }

  return (
    <div className="form-stack">
      <ul className="file-tiles">
        {[...stored, ...uploads].map((file: Partial<UploadEntry>) => {
          // Uploads are cancelled through the store, while finished files are removed from the
          // answer.
          const isUploading = isAttachmentUploading(file)
          const picture = file.local_preview_url ?? pictures[file.id!]
          return (
            <li key={file.id} className="file-tile">
              <span className="file-tile-open">
                <span className="file-tile-view">
                  {picture ? <img src={picture} alt="" /> : <RiridaFile size={20} />}
                </span>
                <bdi className="truncate">{attachmentFileName(file)}</bdi>
              </span>
              <RemoveFile file={file} onRemove={isUploading ? cancel : remove} />
              {isUploading && <AttachmentUploadProgress attachment={file} label={attachmentFileName(file)} />}
            </li>
          )
        })}
      </ul>
      <button type="button" className="rd-field form-choose" {...labelled} onClick={() => input.current?.click()}>
        <RiridaUpload size={16} />
        <span className="text-muted">{field.placeholder || t('Choose file')}</span>
      </button>
      <FileInput ref={input} onFiles={chosen => chosen.forEach(file => void send(file))} />
    </div>
  )
}
