import { Suspense, useEffect } from 'react'
import { SecurityStepUpDialog } from '#client/account/step-up/SecurityStepUpDialog.tsx'
import { PhoneViewNotice } from '#client/boot/later/PhoneViewNotice.tsx'
import { lazyPage, MayBeMissing } from '#client/core/navigation/lazyPage.ts'
import { useOpenRequests } from '#client/core/requests/useOpenRequests.ts'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'
import { MissingParts } from '#client/ui/loaders/MissingParts.tsx'
import { keepFocus } from '#client/ui/viewport/keepFocus.ts'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'

const OpenRequestNotices = lazyPage(
  async () => ({ default: (await import('#client/ui/requests/OpenRequestNotices.tsx')).OpenRequestNotices }),
  'OpenRequestNotices',
)

/** What lies over every page, and nobody misses before the first one is there. */
export function LaterParts() {
  useEffect(keepFocus, [])
  useEffect(() => preloadWhenIdle(OpenRequestNotices, { isNeededOffline: true }), [])
  const hasOpenRequests = useOpenRequests().length > 0
  return (
    <>
      <PhoneViewNotice />
      <MissingParts />
      <Toaster />
      <SecurityStepUpDialog />
      {hasOpenRequests && (
        <MayBeMissing value>
          <Suspense>
            <OpenRequestNotices />
          </Suspense>
        </MayBeMissing>
      )}
    </>
  )
}
