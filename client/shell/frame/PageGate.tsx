import type { ReactNode } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing, LockedDrawing } from '#client/ui/kit/drawings.tsx'

interface PageGateProps {
  page: string
  children: ReactNode
}

/**
 * Shows a page to whoever may open it. The page begins while nobody knows yet, because the answer is on its way or the
 * connection is lost: the server gives nobody more than they may see, and to wait here would hold up everybody else.
 */
export function PageGate({ page, children }: PageGateProps) {
  const { search } = useLocation()
  const { language } = useLanguage()
  const { allowed, mode, reason } = pageAccessGuard(page, useWorkspaceAccess(), search, language)
  const isUnknown = mode === 'loading' || (mode === 'error' && !navigator.onLine)
  if (allowed || isUnknown) return children
  return mode === 'error' ? <UncheckedAccess /> : <AccessRestrictedScreen reason={reason} />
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
function AccessRestrictedScreen({ reason }: { reason: string }) {
  const t = useText()
  const navigate = useNavigate()
  const { roleName, canOpenWorkspaceSettings } = useWorkspaceAccess()
  const { idx = 0 } = (window.history.state ?? {}) as { idx?: number }
  return (
    <AppEmptyState
      illustration={
        <>
          <LockedDrawing />
          <Badge>{roleName}</Badge>
        </>
      }
      title={t('Access restricted')}
      description={reason || t('This area is not available in your current workspace access configuration.')}
      action={
        <>
          <Button onClick={() => void (idx > 0 ? navigate(-1) : navigate('/', { replace: true }))}>
            {t('Go back')}
          </Button>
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
