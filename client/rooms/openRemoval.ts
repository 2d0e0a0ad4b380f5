import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export const openRemoval = createDialog<{ room: RecordOf<'Room'> }>(
  () => import('#client/rooms/RemovePeopleDialog.tsx'),
)
