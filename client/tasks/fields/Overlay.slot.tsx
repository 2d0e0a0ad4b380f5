import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { openCustomFieldManager, useManagedPlace } from '#client/tasks/shared/openCustomFieldManager.ts'

const Modal = lazyPage(() => import('#client/tasks/shared/CustomFieldManagerModal.tsx'), 'CustomFieldManagerModal')
const close = () => openCustomFieldManager(null)

/** The manager of custom fields shows over every page. */
export default function CustomFieldManagerOverlay() {
  const place = useManagedPlace()
  return (
    place && (
      <Suspense>
        <Modal place={place} onClose={close} />
      </Suspense>
    )
  )
}
