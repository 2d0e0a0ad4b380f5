import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { RecordOf } from '#common/core/records.ts'
import { looksAfterRoom } from '#common/rooms/looksAfterRoom.ts'

/** Whether somebody looks after a room. `isIn`: they belong to it. */
export function useIsModerator(room: RecordOf<'Room'> | undefined, isIn: boolean) {
  const { canManageSpaces, isMember } = useWorkspaceAccess()
  const email = useAuth().user?.email ?? ''
  return !!room && looksAfterRoom(room, { email, canManageSpaces, isMember, isIn })
}
