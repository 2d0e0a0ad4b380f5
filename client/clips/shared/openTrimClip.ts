import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Makes a shorter clip of a clip, which stays as it is. */
export const openTrimClip = createDialog<{ clip: RecordOf<'ScreenClip'> }>(
  () => import('#client/clips/recorder/TrimClipDialog.tsx'),
)
