import { Suspense } from 'react'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import type { AssistantContext } from '#common/assistant/runs.ts'

const OpenOrlekButton = lazyPage(() => import('#client/assistant/OpenOrlekButton.tsx'), 'OpenOrlekButton')

/**
 * The way to the assistant, from the frame or from what it is to be about. Its code comes only to those who have it. On a page
 * outside of the frame, such as that of a meeting's link, there is no room for it.
 */
export function OrlekButton(about: { context?: AssistantContext }) {
  const isOffered = useIsOrlekOffered()
  const shell = useShellContext()
  return (
    isOffered &&
    shell && (
      <Suspense>
        <OpenOrlekButton {...about} />
      </Suspense>
    )
  )
}
