import { readFile } from 'node:fs/promises'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type { SubmittedLocation } from '#common/email/records.ts'
import { pathOfFile } from '#server/core/files/openStoredFile.ts'
import type { Settings } from '#server/core/settings.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'

/** The fields of a sent mail that say where its copies are. */
export const copiesAt = (copies: SubmittedLocation[]): Patch<'OutgoingEmail'> => ({
  copies,
  copyFolderIds: [...new Set(copies.map(({ folderId }) => folderId))],
})

/** The copy as it is known, and the exact message. */
export function readOriginal({ DATA_DIR }: Pick<Settings, 'DATA_DIR'>, { file }: RecordOf<'OutgoingEmail'>) {
  const path = file && pathOfFile(DATA_DIR, file)
  if (!path) throw emailRefusal('EMAIL_UNREADABLE')
  return readFile(path)
}

export function copyOf({ copies = [] }: RecordOf<'OutgoingEmail'>, id: string) {
  const copy = copies.find(each => each.id === id)
  if (!copy) throw emailRefusal('EMAIL_MESSAGE_MOVED')
  return copy
}
