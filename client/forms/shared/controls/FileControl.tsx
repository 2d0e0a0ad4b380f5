import '#client/ui/kit/Select.css'
import { useLayoutEffect, useRef } from 'react'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { DropZone } from '#client/files/shared/DropZone.tsx'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { FileTiles, type ShownFile } from '#client/files/shared/FileTiles.tsx'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { useEditableFormField } from '#client/ui/kit/FormField.tsx'
import { parseFilesValue } from '#common/fields/fieldValues.ts'

export default function FileControl({ files, ...props }: FormControlProps) {
  const t = useText()
  if (!files) return <p className="rd-hint">{t('Files are sent with the form itself, not with its preview.')}</p>
  return <Files files={files} {...props} />
}

function Files({ field, value, onChange, files }: FormControlProps & Required<Pick<FormControlProps, 'files'>>) {
  const t = useText()
  const labelled = useEditableFormField()
  const input = useRef<HTMLInputElement>(null)
  const stored: ShownFile[] = parseFilesValue(value)
  const latest = useRef(stored) // two files may arrive before the page is drawn again
  useLayoutEffect(() => {
    latest.current = parseFilesValue(value)
  }, [value])
  const change = (next: ShownFile[]) => onChange((latest.current = next))

  const uploads = useUploads(`${files.key}:${field.id}`, {
    ...files.target,
    onUploaded: file => Promise.resolve(change([...latest.current, file])),
  })
  const known = new Set(stored.map(({ id }) => id))
  const shown = [...stored, ...uploads.files.filter(({ id }) => !known.has(id))]
  return (
    <DropZone onFiles={uploads.add} className="form-stack">
      <FileTiles
        files={shown}
        onRemove={file =>
          isAttachmentUploading(file)
            ? uploads.remove(file.id!)
            : change(latest.current.filter(({ id }) => id !== file.id))
        }
      />
      <button type="button" className="rd-field rd-select-trigger" {...labelled} onClick={() => input.current?.click()}>
        <RiridaUpload size={16} />
        <span className="text-muted">{field.placeholder || t('Choose file')}</span>
      </button>
      <FileInput ref={input} onFiles={uploads.add} />
    </DropZone>
  )
}
