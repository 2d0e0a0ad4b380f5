import { type ReactNode, Suspense, useEffect } from 'react'
import { Link, Navigate, useLocation, useNavigate } from 'react-router'
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing, LockedDrawing } from '#client/ui/kit/drawings.tsx'
import { localizedRoleName } from '#common/roles/roleNames.ts'

const CrmRequestRecovery = lazyPage<{ className?: string }>(
  () => import('#client/crm/foundation/shared/requests/CrmRequestRecovery.tsx'),
  'CrmRequestRecovery',
)
const AskForCrm = lazyPage(() => import('#client/crm/foundation/shared/AskForCrm.tsx'), 'AskForCrm')

/** Where those begin who may not open the usual first page. */
const otherStartPages = ['PlatformAdmin', 'WorkspaceEmail', 'Inbox', 'Settings']

/** The place in this tab's history of the last page that was open to the person. */
let lastOpenPlace = Infinity
const placeInHistory = () => ((window.history.state ?? {}) as { idx?: number }).idx ?? 0

interface PageGateProps {
  page: string
  children: ReactNode
}

/**
 * Shows a page to whoever may open it. The page begins while nobody knows yet, because the answer is on its way or the
 * connection is lost: the server gives nobody more than they may see, and to wait here would hold up everybody else.
 */
export function PageGate({ page, children }: PageGateProps) {
  const { key, search } = useLocation()
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const { allowed, mode, reason } = pageAccessGuard(page, access, search, language)
  useEffect(() => {
    if (allowed) lastOpenPlace = placeInHistory()
  }, [allowed, key])
  const isUnknown = mode === 'loading' || (mode === 'error' && !navigator.onLine)
  if (allowed || isUnknown) return children
  if (page === 'Home' && mode === 'role') {
    const first = otherStartPages.find(name => hasPage(name) && pageAccessGuard(name, access).allowed)
    if (first) return <Navigate to={createPageUrl(first)} replace />
  }
  return (
    <main className="contents">
      {mode === 'error' ? (
        <UncheckedAccess />
      ) : (
        <AccessRestrictedScreen reason={reason} wayOn={page === 'CRM' && <AskForCrm />} />
      )}
      {page === 'CRM' && (
        <Suspense>
          <CrmRequestRecovery className="max-w-prose mx-auto px-lg pb-lg" />
        </Suspense>
      )}
    </main>
  )
}

function UncheckedAccess() {
  const t = useText()
  const { reload } = useWorkspaceAccess()
  return (
    <AppEmptyState
      illustration={<FailedDrawing />}
      title={t('Workspace access could not be checked. Please try again.')}
      action={
        <Button variant="outline" onClick={reload}>
          <RiridaRefresh size={16} />
          {t('Try again')}
        </Button>
      }
    />
  )
}

/** Who the person is here, why the page is closed to them, and where to go. */
function AccessRestrictedScreen({ reason, wayOn }: { reason: string; wayOn?: ReactNode }) {
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const { roleName, canOpenWorkspaceSettings } = useWorkspaceAccess()
  const steps = lastOpenPlace - placeInHistory()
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
          <Button onClick={() => void (steps < 0 ? navigate(steps) : navigate('/', { replace: true }))}>
            {t('Go back')}
          </Button>
          {wayOn && <Suspense>{wayOn}</Suspense>}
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
