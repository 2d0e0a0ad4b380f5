import { useClosedUploads } from '#client/calls/recording/closedUploads.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'

const ClosedUploads = lazyPage(() => import('#client/calls/recording/ClosedUploads.tsx'), 'ClosedUploads')

/** Leads back to recordings that are still on their way. */
export default function UploadsAmongNotifications() {
  return useClosedUploads().length > 0 && <ClosedUploads />
}
