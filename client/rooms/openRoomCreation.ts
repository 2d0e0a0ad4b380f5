import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** `onCreated` hears whether people want to talk there at once. */
export const openRoomCreation = createDialog<{
  categories: readonly string[]
  onCreated: (room: RecordOf<'Room'>, isLive: boolean) => void
}>(() => import('#client/rooms/CreateRoomDialog.tsx'))
