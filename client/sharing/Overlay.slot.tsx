import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { closeSharing, useOpenedSharing } from '#client/sharing/shared/openSharing.ts'

const SharingDialog = lazyPage(() => import('#client/sharing/SharingDialog.tsx'), 'SharingDialog')

/** The sharing dialog shows over every page. */
export default function SharingOverlay() {
  const opened = useOpenedSharing()
  return (
    opened && (
      <Suspense>
        <SharingDialog key={opened.item.id} {...opened} onClose={closeSharing} />
      </Suspense>
    )
  )
}
