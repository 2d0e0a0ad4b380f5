import { Activity, type ReactNode, Suspense, useEffect, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { serviceWatch } from '#client/platform/serviceWatch.ts'
import { preloadForUpdate } from '#client/ui/viewport/preloadWhenIdle.ts'
import { operatorRoleOf } from '#common/access/operators.ts'

const MaintenancePage = lazyPage(() => import('#client/ui/pages/trouble/MaintenancePage.tsx'), 'MaintenancePage')
const AppUpdateDialog = lazyPage(() => import('#client/ui/pages/trouble/AppUpdateDialog.tsx'), 'AppUpdateDialog')

/**
 * While the service is closed its pages wait out of sight, with all that was typed into them. The console stays open to
 * those who run the platform, also for signing in there: they open the service again.
 */
export function ServiceGate({ children }: { children: ReactNode }) {
  const { mode, isChecking, isUnavailable } = useSyncExternalStore(serviceWatch.subscribe, serviceWatch.getSnapshot)
  const { user } = useAuth()
  const { pathname } = useLocation()
  const isOperator = !!user && !!operatorRoleOf(user, user.access_settings)
  const isClosed = mode === 'maintenance' && !(pathname === createPageUrl('PlatformAdmin') && (isOperator || !user))
  const service = { checking: isChecking, unavailable: isUnavailable, onCheck: serviceWatch.check }
  useEffect(() => preloadForUpdate([MaintenancePage, AppUpdateDialog]), [])
  return (
    <>
      <Activity mode={isClosed ? 'hidden' : 'visible'}>{children}</Activity>
      <Suspense>
        {isClosed && <MaintenancePage {...service} showOperations={isOperator} />}
        {mode === 'release' && <AppUpdateDialog open {...service} />}
      </Suspense>
    </>
  )
}
