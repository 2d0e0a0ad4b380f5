import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { openStatusManager, useOpenedStatusManager } from '#client/tasks/workflows/openStatusManager.ts'

const StatusManager = lazyPage(() => import('#client/tasks/shared/StatusManager.tsx'), 'StatusManager')
const close = () => openStatusManager(null)

/** The editor of statuses shows over every page. */
export default function StatusManagerOverlay() {
  const opened = useOpenedStatusManager()
  return (
    opened && (
      <Suspense>
        <StatusManager {...opened} onClose={close} />
      </Suspense>
    )
  )
}
