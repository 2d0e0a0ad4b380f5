import { Navigate, useSearchParams } from 'react-router'
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/support/copy.ts'
import SupportConversation from '#client/support/SupportConversation.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { mayOperate } from '#common/access/operators.ts'

/** Where people ask the staff of the platform. Whoever answers such questions does that in the console. */
export default function Support() {
  const t = useText()
  const [search] = useSearchParams()
  if (mayOperate(useOperatorRole(), 'support'))
    return (
      <Navigate to={createPageUrl('PlatformAdmin', { ...Object.fromEntries(search), management: 'support' })} replace />
    )
  return (
    <AppPage size="narrow">
      <AppPageHeader
        title={t('Help & Support')}
        description={t('Ask a question, tell us what went wrong, and follow what becomes of it.')}
      />
      <SupportConversation />
    </AppPage>
  )
}
