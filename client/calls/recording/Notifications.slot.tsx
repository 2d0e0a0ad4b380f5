import { useClosedUploads } from '#client/calls/recording/closedUploads.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'

const ClosedUploads = lazyPage(() => import('#client/calls/recording/ClosedUploads.tsx'), 'ClosedUploads')

/** Leads back to recordings that are still on their way. */
export default function UploadsAmongNotifications({ close }: Slots['Notifications']) {
  return useClosedUploads().length > 0 && <ClosedUploads onOpen={close} />
}
