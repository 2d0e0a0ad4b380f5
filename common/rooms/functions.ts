import { change } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'

export type RoomDraft = Omit<
  Records['Room'],
  'channel_id' | 'member_count' | 'live_count' | 'has_lost_maker' | 'is_archived'
>
type Room = RecordOf<'Room'>
type OfRoom<Input = object> = Input & { roomId: string }

export const createRoom = change<(input: RoomDraft) => { room: Room }>()
/** What is missing stays as it was. */
export const updateRoom = change<(input: OfRoom<Partial<RoomDraft>>) => { room: Room }>()
export const joinRoom = change<(input: OfRoom) => { room: Room }>()
export const leaveRoom = change<(input: OfRoom) => object>()
/** Asks whoever looks after a room to let the caller in. */
export const requestRoomAccess = change<(input: OfRoom) => object>()
export const inviteToRoom = change<(input: OfRoom<{ emails: string[] }>) => object>()
/** Whoever made the room stays. */
export const removeFromRoom = change<(input: OfRoom<{ emails: string[] }>) => object>()
/** Nobody finds it any more, nor writes there. What was written can still be read. */
export const archiveRoom = change<(input: OfRoom) => object>()
export const restoreRoom = change<(input: OfRoom) => object>()
