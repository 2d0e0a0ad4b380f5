import { z } from 'zod'
import * as functions from '#common/rooms/functions.ts'
import { ROOM_ACCESS_TYPES, ROOM_TYPES } from '#common/rooms/records.ts'
import { MOST_SLUG } from '#common/rooms/roomSlug.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { members, withGuests } from '#server/core/reach/people.ts'
import { serveLeaving } from '#server/rooms/leaveRooms.ts'
import {
  archiveRoom,
  countLive,
  countMembers,
  createRoom,
  inviteToRoom,
  joinRoom,
  leaveRoom,
  removeFromRoom,
  requestRoomAccess,
  restoreRoom,
  updateRoom,
} from '#server/rooms/rooms.ts'

const onRoom = on('Room', 'roomId', 'VIEW')
const draft = {
  name: z.string().trim().min(1).max(100),
  slug: z
    .string()
    .regex(/^[a-z0-9-]+$/)
    .max(MOST_SLUG),
  description: z.string().max(1000).optional(),
  icon: z.string().max(20).optional(),
  category: z.string().max(100).optional(),
  room_type: z.enum(ROOM_TYPES),
  access_type: z.enum(ROOM_ACCESS_TYPES),
  allowed_team_ids: z.array(id).max(100).optional(),
  member_limit: z.number().int().min(1).nullish(),
  guest_access_enabled: z.boolean().optional(),
}

/** Rooms are found here. What happens in them is a conversation, with a call in it. */
export default feature(functions, f => {
  f.record('Room', {
    fields: {
      ...draft,
      channel_id: id,
      is_archived: z.boolean().optional(),
      member_count: z.number().int().optional(),
      live_count: z.number().int().optional(),
      has_lost_maker: z.boolean().optional(),
    },
    parent: { ChatChannel: 'channel_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    readers: ({ access_type, guest_access_enabled }) =>
      access_type === 'INVITE' ? [] : [guest_access_enabled ? withGuests : members],
    index: ['slug'],
    search: ['name', 'description'],
    found: ({ id, name, channel_id }) => ({ kind: 'room', title: name, room_id: id, channel_id }),
    sample: { slug: 'sample', guest_access_enabled: true },
  })
  f.follow('CallParticipant', countLive)
  f.follow('ChatChannel', countMembers)
  serveLeaving(f)

  f.function('createRoom', { input: draft, access: member, once: 'ROOM' }, createRoom)
  f.function('updateRoom', { input: { roomId: id, ...z.object(draft).partial().shape }, access: onRoom }, updateRoom)
  f.function('joinRoom', { input: { roomId: id }, access: onRoom }, joinRoom)
  f.function('leaveRoom', { input: { roomId: id }, access: onRoom }, leaveRoom)
  f.function('requestRoomAccess', { input: { roomId: id }, access: onRoom }, requestRoomAccess)
  f.function(
    'inviteToRoom',
    { input: { roomId: id, emails: z.array(z.email()).min(1).max(100) }, access: onRoom },
    inviteToRoom,
  )
  f.function(
    'removeFromRoom',
    { input: { roomId: id, emails: z.array(z.email()).min(1).max(1000) }, access: onRoom },
    removeFromRoom,
  )
  f.function('archiveRoom', { input: { roomId: id }, access: onRoom }, archiveRoom)
  f.function('restoreRoom', { input: { roomId: id }, access: onRoom }, restoreRoom)
})
