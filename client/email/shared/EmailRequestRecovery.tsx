/*
 * Shows the common request recovery for the request families of email, with a text that tells
 * people to check or cancel an unconfirmed request before they start another one.
 */
import { useText } from '#client/email/receiving/copy.ts'
import { RequestRecovery } from '#client/ui/requests/RequestRecovery.tsx'
import { requests } from '#common/email/requests.ts'

/** What somebody has asked for in email and nobody has confirmed. */
export function EmailRequestRecovery({ className }: { className?: string }) {
  const t = useText()
  return (
    <RequestRecovery families={requests} label={t('Original email request recovery')} className={className}>
      {t(
        'The original request is unconfirmed. Check or cancel it before starting another. Checking never sends email.',
      )}
    </RequestRecovery>
  )
}
