import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { removeUpload, sendUploads } from '#client/files/shared/uploadFiles.tsx'
import type { CustomField } from '#common/fields/customFields.ts'

// The files that somebody has chosen for the fields of a task that is not there yet. They wait until it is created.

type Field = Pick<CustomField, 'id'>

/** Names them on this device. */
export const newFieldFilesKey = (taskId: string, { id }: Field) => `new-field-files:${taskId}:${id}`

const filesOf = (taskId: string, field: Field) => getAttachmentStore(newFieldFilesKey(taskId, field)).getSnapshot()

export const hasNewFieldFiles = (taskId: string, field: Field) => filesOf(taskId, field).length > 0

export function discardNewFieldFiles(taskId: string, fields: readonly Field[]) {
  for (const field of fields)
    for (const { id } of filesOf(taskId, field)) removeUpload(newFieldFilesKey(taskId, field), id)
}

/** Hands them to `send` by their fields, once they have all arrived. If it fails, they are back where they were. */
export async function sendNewFieldFiles<Sent>(
  taskId: string,
  [field, ...others]: readonly Field[],
  send: (values: Record<string, object[]>) => Promise<Sent>,
): Promise<Sent> {
  if (!field) return send({})
  return sendUploads(newFieldFilesKey(taskId, field), files =>
    sendNewFieldFiles(taskId, others, values => send(files.length ? { ...values, [field.id]: files } : values)),
  )
}
