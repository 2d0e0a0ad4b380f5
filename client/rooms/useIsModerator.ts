import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Whether somebody looks after a room. */
export function useIsModerator({ created_by }: Pick<RecordOf<'Room'>, 'created_by'>) {
  const { canManageSpaces } = useWorkspaceAccess()
  return useAuth().user?.email === created_by || canManageSpaces
}
