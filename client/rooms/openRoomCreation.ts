import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** `onCreated` hears whether people want to talk there at once. With a `room` that one is changed. */
export const openRoomCreation = createDialog<{
  room?: RecordOf<'Room'>
  onCreated?: (room: RecordOf<'Room'>, isLive: boolean) => void
}>(() => import('#client/rooms/CreateRoomDialog.tsx'))
