import { Suspense } from 'react'
import { useIsOrlekOffered } from '#client/assistant/shared/useIsOrlekOffered.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { AssistantContext } from '#common/assistant/runs.ts'

const OpenOrlekButton = lazyPage(() => import('#client/assistant/shared/OpenOrlekButton.tsx'), 'OpenOrlekButton')

/** The way to the assistant, from the frame or from what it is to be about. Its code comes only to those who have it. */
export const OrlekButton = (about: { context?: AssistantContext }) =>
  useIsOrlekOffered() && (
    <Suspense>
      <OpenOrlekButton {...about} />
    </Suspense>
  )
