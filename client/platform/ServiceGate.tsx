import { Activity, type ReactNode, Suspense, useSyncExternalStore } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { serviceWatch } from '#client/platform/serviceWatch.ts'

const MaintenancePage = lazyPage(() => import('#client/ui/pages/trouble/MaintenancePage.tsx'), 'MaintenancePage')
const AppUpdateDialog = lazyPage(() => import('#client/ui/pages/trouble/AppUpdateDialog.tsx'), 'AppUpdateDialog')

/** While the service is closed its pages wait out of sight, with all that was typed into them. */
export function ServiceGate({ children }: { children: ReactNode }) {
  const { mode, isChecking, isUnavailable } = useSyncExternalStore(serviceWatch.subscribe, serviceWatch.getSnapshot)
  const service = { checking: isChecking, unavailable: isUnavailable, onCheck: serviceWatch.check }
  return (
    <>
      <Activity mode={mode === 'maintenance' ? 'hidden' : 'visible'}>{children}</Activity>
      <Suspense>
        {mode === 'maintenance' && <MaintenancePage {...service} />}
        {mode === 'release' && <AppUpdateDialog open {...service} />}
      </Suspense>
    </>
  )
}
