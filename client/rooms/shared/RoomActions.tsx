import { useLocation, useNavigate } from 'react-router'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/rooms/copy.ts'
import { openRemoval } from '#client/rooms/openRemoval.ts'
import { openRoomCreation } from '#client/rooms/openRoomCreation.ts'
import { useIsModerator } from '#client/rooms/useIsModerator.ts'
import { useRoomActions } from '#client/rooms/useRoomActions.ts'
import { useRoomOf } from '#client/rooms/useRoomOf.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaLogout } from '#client/ui/icons/RiridaLogout.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaUserMinus } from '#client/ui/icons/RiridaUserMinus.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface RoomActionsProps {
  room: RecordOf<'Room'>
  /** They have joined it. */
  isIn: boolean
}

/** What somebody may do with a room, as items of a menu. */
export function RoomActions({ room, isIn }: RoomActionsProps) {
  const t = useText()
  const navigate = useNavigate()
  const { search } = useLocation()
  const { user } = useAuth()
  const moderates = useIsModerator(room, isIn)
  const { invite, leave, archive, restore } = useRoomActions()
  async function leaveIt() {
    const wasThere = new URLSearchParams(search).get('channel') === room.channel_id
    if ((await leave(room)) && wasThere) void navigate('/Rooms')
  }
  return (
    <>
      {moderates && !room.is_archived && (
        <>
          <PlaceAction icon={RiridaUserPlus} label={t('Invite…')} onSelect={() => invite(room)} />
          {isIn && (
            <PlaceAction icon={RiridaUserMinus} label={t('Remove people…')} onSelect={() => openRemoval({ room })} />
          )}
          <PlaceAction icon={RiridaPencil} label={t('Edit…')} onSelect={() => openRoomCreation({ room })} />
        </>
      )}
      {isIn && (room.has_lost_maker || room.created_by !== user?.email) && (
        <PlaceAction icon={RiridaLogout} label={t('Leave room')} onSelect={leaveIt} />
      )}
      {moderates &&
        (room.is_archived ? (
          <PlaceAction icon={RiridaArchiveRestore} label={t('Bring room back')} onSelect={() => restore(room)} />
        ) : (
          <PlaceAction icon={RiridaArchive} tone="danger" label={t('Archive room')} onSelect={() => archive(room)} />
        ))}
    </>
  )
}

/** The same in the menu of its conversation. */
export default function ActionsOfRoom({ channelId }: { channelId: string }) {
  const room = useRoomOf(channelId)
  return room && <RoomActions room={room} isIn />
}
