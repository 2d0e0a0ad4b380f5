import { Link, useNavigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import AskForCrm from '#client/crm/foundation/shared/AskForCrm.tsx'
import CrmRequestRecovery from '#client/crm/foundation/shared/CrmRequestRecovery.tsx'
import { useItemElsewhere } from '#client/sharing/shared/useItemElsewhere.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { localizedRoleName } from '#common/roles/roleNames.ts'

interface ClosedPageProps {
  page: string
  reason: string
  /** Nobody knows whether the person may open it. The frame says so. */
  isUnchecked: boolean
  /** How far back in this tab the last page lies that was open to them, as a negative number. */
  stepsBack: number
}

/** Stands in place of a page that is not open to the person. */
export default function ClosedPage({ isUnchecked, ...closed }: ClosedPageProps) {
  return (
    <>
      {!isUnchecked && <RestrictedAccess {...closed} />}
      {closed.page === 'CRM' && <CrmRequestRecovery className="mx-auto max-w-[72ch] px-lg pb-lg" />}
    </>
  )
}

/** Who the person is here, why the page is closed to them, and where to go. */
function RestrictedAccess({ page, reason, stepsBack }: Omit<ClosedPageProps, 'isUnchecked'>) {
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const { roleName, canOpenWorkspaceSettings } = useWorkspaceAccess()
  // A link to a customer does not say in which workspace they are.
  const [address] = useSearchParams()
  const [record, customer] = page === 'CRM' ? [address.get('record'), address.get('customer')] : []
  if (useItemElsewhere(record ? 'CrmRecord' : 'CrmCustomer', record ?? customer)) return <PageLoader page kind="crm" />
  return (
    <AppEmptyState
      illustration={
        <>
          <LockedDrawing />
          <Badge>{localizedRoleName(roleName, language)}</Badge>
        </>
      }
      title={t('Access restricted')}
      description={reason || t('This area is not available in your current workspace access configuration.')}
      action={
        <>
          <Button onClick={() => void (stepsBack < 0 ? navigate(stepsBack) : navigate('/', { replace: true }))}>
            {t('Go back')}
          </Button>
          {page === 'CRM' && <AskForCrm />}
          {canOpenWorkspaceSettings && hasPage('WorkspaceSettings') && (
            <Button variant="outline" asChild>
              <Link to={createPageUrl('WorkspaceSettings')}>{t('Open workspace settings')}</Link>
            </Button>
          )}
        </>
      }
    />
  )
}
