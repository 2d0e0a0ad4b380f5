import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { HAS_UNFINISHED_FILES } from '#client/files/keepOverReload.ts'
import type { UploadTarget } from '#client/files/shared/uploadFiles.tsx'

/** Goes on with what an earlier page has left in all editors whose names begin so, whether or not somebody opens them. */
export async function goOnWithAll(prefix: string, targetOf: (editor: string) => UploadTarget) {
  if (!deviceStorage.get(HAS_UNFINISHED_FILES)) return
  const { goOnWithFiles, listUnfinishedEditors } = await import('#client/files/unfinishedFiles.ts')
  for (const editor of await listUnfinishedEditors(prefix)) await goOnWithFiles(editor, targetOf(editor))
}
