import { type ReactNode, Suspense, useEffect } from 'react'
import { Navigate, useLocation } from 'react-router'
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage, MayBeMissing } from '#client/core/navigation/lazyPage.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing } from '#client/ui/kit/troubleDrawings.tsx'

const ClosedPage = lazyPage(() => import('#client/shell/frame/ClosedPage.tsx'), 'ClosedPage')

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
  const isUnchecked = mode === 'error'
  return (
    <main className="contents">
      {isUnchecked && <UncheckedAccess />}
      <MayBeMissing value>
        <Suspense>
          <ClosedPage {...{ page, reason, isUnchecked }} stepsBack={lastOpenPlace - placeInHistory()} />
        </Suspense>
      </MayBeMissing>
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
