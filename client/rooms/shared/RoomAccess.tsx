import { useText } from '#client/rooms/copy.ts'
import { roomAccess } from '#client/rooms/roomLook.ts'
import { useRoomOf } from '#client/rooms/useRoomOf.ts'

/** Who can come into the room of a conversation, and read what was written before. */
export function RoomAccess({ channelId }: { channelId: string }) {
  const t = useText()
  const room = useRoomOf(channelId)
  return room && roomAccess(t)[room.access_type]
}
