import { useOpenRequests } from '#client/core/requests/useOpenRequests.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/email/receiving/copy.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import { requests } from '#common/email/requests.ts'

/** All that somebody has asked for in email and that nobody has confirmed: whatever they had open when the line dropped. */
export function EmailRequestRecovery({ className }: { className?: string }) {
  const t = useText()
  const open = useOpenRequests().filter(
    ({ family, workspace }) => Object.hasOwn(requests, family) && workspace === getActiveWorkspaceId(),
  )
  if (!open.length) return null
  return (
    <aside className={className} aria-label={t('Original email request recovery')}>
      {open.map(request => (
        <UnconfirmedRequest key={request.key} request={request}>
          {t(
            'The original request is unconfirmed. Check or cancel it before starting another. Checking never sends email.',
          )}
        </UnconfirmedRequest>
      ))}
    </aside>
  )
}
