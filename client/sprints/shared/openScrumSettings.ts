import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** How the work of a space runs in sprints, or that it does. */
export const openScrumSettings = createDialog<{ space: RecordOf<'Space'> }>(
  () => import('#client/sprints/space/ScrumSettingsDialog.tsx'),
)
