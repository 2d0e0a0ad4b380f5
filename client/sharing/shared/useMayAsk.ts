import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { EMAIL_ONLY } from '#common/access/standing.ts'

/** Whether the person can ask for access to things. The owner has it, and those who come from outside see what they are shown. */
export function useMayAsk() {
  const access = useOptionalWorkspaceAccess()
  return (
    !!access?.workspace?.id &&
    !access.isOwner &&
    !access.isGuest &&
    !access.isIntern &&
    access.membership?.access_mode !== EMAIL_ONLY.accessMode
  )
}
