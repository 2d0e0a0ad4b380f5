/*
 * Lets people put files on a form, or says that files go with the form itself when no `files` is
 * given. Otherwise `Files` joins two lists: those already in the answer, and those still on their
 * way. A finished upload passes through `onUploaded` into `add`, which writes it into the answer.
 */
import { useRef } from 'react'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { DropZone } from '#client/files/shared/DropZone.tsx'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { useFileAnswer } from '#client/forms/shared/controls/useFileAnswer.ts'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { useEditableFormField } from '#client/ui/kit/FormField.tsx'

export default function FileControl({ files, ...props }: FormControlProps) {
  const t = useText()
  // The hooks that need `files.key` live in `Files`, so this early return leaves the order of
  // hooks unchanged.
  if (!files)
    return (
      <p dir="auto" className="rd-hint">
        {t('Files are sent with the form itself, not with its preview.')}
      </p>
    )
  return <Files files={files} {...props} />
}

function Files({ field, value, onChange, files }: FormControlProps & Required<Pick<FormControlProps, 'files'>>) {
  const t = useText()
  const labelled = useEditableFormField()
  const input = useRef<HTMLInputElement>(null)
  const { stored, add, remove } = useFileAnswer(value, onChange)
  // The field's id is part of the key, so two file fields of one form keep separate uploads.
  const uploads = useUploads(`${files.key}:${field.id}`, {
    ...files.target,
    onUploaded: file => Promise.resolve(add(file)),
  })
  // A file can stand in both lists for a moment. With `a` stored and `a`, `b` uploading, the tiles
  // are `a`, `b`.
  const known = new Set(stored.map(({ id }) => id))
  const shown = [...stored, ...uploads.files.filter(({ id }) => !known.has(id))]
  return (
    <DropZone onFiles={uploads.add} className="form-stack">
      <FileTiles
        files={shown}
        onRemove={file => (isAttachmentUploading(file) ? uploads.remove(file.id!) : remove(file))}
      />
      <button type="button" className="rd-field form-choose" {...labelled} onClick={() => input.current?.click()}>
        <RiridaUpload size={16} />
        <span className="text-muted">{field.placeholder || t('Choose file')}</span>
      </button>
      <FileInput ref={input} onFiles={uploads.add} />
    </DropZone>
  )
}
