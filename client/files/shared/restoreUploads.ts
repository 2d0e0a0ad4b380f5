import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { HAS_UNFINISHED_FILES, isReady } from '#client/files/keepOverReload.ts'
import type { StoredFile } from '#client/files/shared/storedFiles.ts'

/** Puts the files of an earlier page back into their list: those that had arrived, and those that the device has kept. */
export async function restoreUploads(list: string, arrived: readonly StoredFile[]) {
  getAttachmentStore(list).setAttachments(arrived.map(file => ({ ...file, ...isReady })))
  if (!deviceStorage.get(HAS_UNFINISHED_FILES)) return
  const { goOnWithFiles } = await import('#client/files/unfinishedFiles.ts')
  await goOnWithFiles(list)
}
