import { folderSubtreeIds } from '#common/clips/folders.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** So many folders of a workspace are looked through. */
const MOST_FOLDERS = 10_000

/** The newest clips in a folder and below it. */
export async function clipsBelow(
  { list }: Pick<Reading, 'list'>,
  { id, workspace_id }: RecordOf<'ScreenClipFolder'>,
  limit: number,
) {
  const folders = await list('ScreenClipFolder', { query: { workspace_id }, limit: MOST_FOLDERS })
  return list('ScreenClip', { query: { workspace_id, folder_id: [...folderSubtreeIds(folders, id)] }, limit })
}
