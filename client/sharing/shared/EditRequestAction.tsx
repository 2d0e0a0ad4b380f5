import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/sharing/copy.ts'
import { beginSession } from '#client/sharing/data.ts'
import { requestAccess } from '#client/sharing/shared/requestAccess.ts'
import { useAccessRequest } from '#client/sharing/shared/useAccessRequest.ts'
import { useSharingRules } from '#client/sharing/shared/useSharingRules.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { DropdownMenuItem } from '#client/ui/kit/DropdownMenu.tsx'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'
import type { SharedKind } from '#common/sharing/functions.ts'
import { mayRequest } from '#common/sharing/mayRequest.ts'

/** Stands in the menu of something that the person may not change: asks those who manage it, and opens it once they have allowed that. */
export function EditRequestAction({ kind, id }: { kind: SharedKind; id: string }) {
  const t = useText()
  const { membership } = useWorkspaceAccess() // a partner's places are not theirs to change
  const { mayAsk, isLoading, request } = useAccessRequest(membership && id, 'EDIT')
  const isOpen = mayRequest(useSharingRules(), 'EDIT')
  if (!mayAsk) return null
  if (request?.status === 'ONCE') {
    const failed = t('This request could not be updated.')
    const open = () => attempt(() => beginSession({ request_id: request.id }), { failed })
    return <PlaceAction icon={RiridaPencil} label={t('Open item')} onSelect={open} />
  }
  if (!isOpen) return null
  if (isLoading || request?.status === 'PENDING')
    return (
      <DropdownMenuItem disabled>
        <RiridaPencil size={16} />
        {isLoading ? t('Request edit access') : t('Awaiting decision')}
      </DropdownMenuItem>
    )
  return (
    <PlaceAction
      icon={RiridaPencil}
      label={t('Request edit access')}
      onSelect={() =>
        requestAccess({ kind, item: id, action: 'EDIT' }, t('Request submitted. Check your Inbox for the decision.'))
      }
    />
  )
}
