import { Suspense } from 'react'
import { useIsOrlekOffered } from '#client/assistant/shared/useIsOrlekOffered.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'

const OpenOrlekButton = lazyPage(() => import('#client/assistant/shared/OpenOrlekButton.tsx'), 'OpenOrlekButton')

/** The way to the assistant from the frame. Its code comes only to those who have the assistant. */
export const OrlekButton = () =>
  useIsOrlekOffered() && (
    <Suspense>
      <OpenOrlekButton />
    </Suspense>
  )
