import { InviteDialog } from '#client/people/InviteDialog.tsx'
import { usePeople } from '#client/people/shared/usePeople.ts'

/** The dialog alone, also for those to whom the page of people is closed. */
export default function InvitePeople({ onClose }: { onClose: () => void }) {
  const { workspace, rows, roles } = usePeople()
  return workspace && <InviteDialog workspaceId={workspace.id} address="" rows={rows} roles={roles} onClose={onClose} />
}
