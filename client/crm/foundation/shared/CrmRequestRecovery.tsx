import { useEffect } from 'react'
import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import { clearCrmDrafts } from '#client/ui/requests/crmDrafts.ts'
import { RequestRecovery } from '#client/ui/requests/RequestRecovery.tsx'
import { requests } from '#common/crm/requests.ts'

/** What somebody has asked for in the CRM and nobody has confirmed. Whoever may not open the CRM any more can still settle it. */
export default function CrmRequestRecovery({ className }: { className?: string }) {
  const t = useText()
  const access = useOptionalWorkspaceAccess()
  const isClosed = !!access && !access.loading && !access.error && !access.canAccessApp('crm')
  useEffect(() => {
    if (isClosed) clearCrmDrafts() // what they have typed is about what they may not see
  }, [isClosed])
  return (
    <RequestRecovery families={requests} label={t('Unconfirmed requests')} className={className}>
      {t('Checking a receipt does not resend data. Cancellation stops an uncommitted request.')}
    </RequestRecovery>
  )
}
