import { attachmentFileName, attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { DropZone } from '#client/files/shared/DropZone.tsx'
import { FileButton } from '#client/files/shared/FileButton.tsx'
import { FileTiles, type ShownFile } from '#client/files/shared/FileTiles.tsx'
import { deleteStoredAttachment } from '#client/files/shared/storedFiles.ts'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { changeTaskField } from '#client/tasks/fields/changeTaskField.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import { parseFilesValue } from '#common/fields/fieldValues.ts'

interface FieldFilesProps {
  field: CustomField
  value: unknown
  taskId: string
  workspaceId?: string | null
  readOnly?: boolean
}

/** The files of a field. They go on uploading while the task is closed. */
export function FieldFiles({ field, value, taskId, workspaceId, readOnly }: FieldFilesProps) {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const task = { id: taskId, workspace_id: workspaceId }
  const uploads = useUploads(`field-files:${taskId}:${field.id}`, {
    purpose: 'custom_field_file',
    workspaceId,
    taskId,
    onUploaded: file =>
      changeTaskField(task, field, value => {
        const files: ShownFile[] = parseFilesValue(value)
        return files.some(({ id }) => id === file.id) ? files : [...files, file]
      }),
  })
  const stored: ShownFile[] = parseFilesValue(value)
  const known = new Set(stored.map(({ id }) => id))
  const files = [...stored, ...uploads.files.filter(({ id }) => !known.has(id))]

  async function remove(file: ShownFile) {
    if (isAttachmentUploading(file)) return uploads.remove(file.id!)
    if (!(await confirmRemoval(attachmentFileName(file)))) return
    const isOther = (other: object) => attachmentMediaUrl(other) !== attachmentMediaUrl(file)
    const take = () => changeTaskField(task, field, files => parseFilesValue(files).filter(isOther))
    const isGone = await attempt(take, { failed: t('The file was not removed') })
    if (isGone) await deleteStoredAttachment(file).catch(() => {}) // else it goes by itself at night
  }
  if (readOnly && !files.length) return
  return (
    <DropZone onFiles={readOnly ? undefined : uploads.add} className="custom-field-files">
      <FileTiles files={files} onRemove={readOnly ? undefined : remove}>
        {!readOnly && <FileButton label={t('Add files to {0}', field.name)} onFiles={uploads.add} />}
      </FileTiles>
    </DropZone>
  )
}
