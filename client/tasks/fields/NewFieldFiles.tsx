import { DropZone } from '#client/files/shared/DropZone.tsx'
import { FileButton } from '#client/files/shared/FileButton.tsx'
import { FileTiles, type ShownFile } from '#client/files/shared/FileTiles.tsx'
import { useFileRemoval } from '#client/files/shared/useFileRemoval.ts'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import { newFieldFilesKey } from '#client/tasks/fields/newFieldFiles.ts'
import type { CustomField } from '#common/fields/customFields.ts'

interface NewFieldFilesProps {
  field: CustomField
  /** The id that the task will have. */
  newTaskId: string
  workspaceId?: string | null
}

/** The files for a field of a task that is not there yet. */
export function NewFieldFiles({ field, newTaskId, workspaceId }: NewFieldFilesProps) {
  const t = useText()
  const uploads = useUploads(newFieldFilesKey(newTaskId, field), { purpose: 'custom_field_file', workspaceId })
  const remove = useFileRemoval<ShownFile>(({ id }) => uploads.remove(id!))
  return (
    <DropZone onFiles={uploads.add} className="custom-field-files">
      <FileTiles files={uploads.files} onRemove={remove}>
        <FileButton label={t('Add files to {0}', field.name)} onFiles={uploads.add} />
      </FileTiles>
    </DropZone>
  )
}
