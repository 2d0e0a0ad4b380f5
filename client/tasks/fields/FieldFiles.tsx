import { useLayoutEffect, useRef } from 'react'
import { DropZone } from '#client/chat/shared/files/DropZone.tsx'
import { FileButton } from '#client/chat/shared/files/FileButton.tsx'
import { FileTiles, type ShownFile } from '#client/chat/shared/files/FileTiles.tsx'
import { deleteStoredAttachment } from '#client/chat/shared/files/storedFiles.ts'
import { useUploads } from '#client/chat/shared/files/useUploads.ts'
import { attachmentFileName, attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import type { CustomFieldProps } from '#client/tasks/fields/CustomFieldRenderer.tsx'
import { useRemovalConfirmation } from '#client/tasks/rules/useRemovalConfirmation.ts'
import { parseFilesValue } from '#common/fields/fieldValues.ts'

const isRefused = (answer: unknown) => answer === false || answer === null

/** The files of a field. They go on uploading while the task is closed. */
export function FieldFiles({ field, value, onChange, taskId, workspaceId, readOnly }: CustomFieldProps) {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const uploads = useUploads(`field-files:${taskId ?? 'new'}:${field.id}`, {
    purpose: 'custom_field_file',
    workspaceId,
    taskId,
  })
  const files: ShownFile[] = parseFilesValue(value)
  const latest = useRef({ files, onChange })
  useLayoutEffect(() => {
    latest.current = { files, onChange }
  })

  async function add(chosen: File[] | Promise<File[]>) {
    await uploads.add(chosen)
    await uploads.send(async arrived => {
      const { files, onChange } = latest.current
      if (arrived.length && isRefused(await onChange([...files, ...arrived])))
        throw new Error(t('The files were not saved.'))
    })
  }
  async function remove(file: ShownFile) {
    if (isAttachmentUploading(file)) return uploads.remove(file.id!)
    if (!(await confirmRemoval(attachmentFileName(file)))) return
    const address = attachmentMediaUrl(file)
    const saved = await onChange(latest.current.files.filter(other => attachmentMediaUrl(other) !== address))
    if (!isRefused(saved)) await deleteStoredAttachment(file).catch(() => {}) // else it goes by itself at night
  }
  if (readOnly && !files.length) return
  return (
    <DropZone onFiles={readOnly ? undefined : add} className="custom-field-files">
      <FileTiles files={[...files, ...uploads.files]} onRemove={readOnly ? undefined : remove}>
        {!readOnly && <FileButton label={t('Add files to {0}', field.name)} onFiles={add} />}
      </FileTiles>
    </DropZone>
  )
}
