import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface RemoveButtonProps {
  label: string
  /** Who has added it. */
  author: string | undefined
  onClick: () => void
}

/** Takes away what somebody has added, for them and for admins. */
export function RemoveButton({ label, author, onClick }: RemoveButtonProps) {
  const { user } = useAuth()
  const { isAdminLike, isOwner } = useWorkspaceAccess()
  if (!isAdminLike && !isOwner && author !== user?.email) return
  return (
    <RiridaIconButton label={label} onClick={onClick}>
      <RiridaTrash size={16} />
    </RiridaIconButton>
  )
}
