import { Suspense } from 'react'
import { useOpenOrlek } from '#client/assistant/shared/openOrlek.ts'
import { useIsOrlekOffered } from '#client/assistant/shared/useIsOrlekOffered.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'

const Orlek = lazyPage(() => import('#client/assistant/conversation/Orlek.tsx'), 'OrlekAssistant')

/** The assistant opens beside every page, wherever somebody asks for it. */
export default function OrlekOverPages() {
  const isOffered = useIsOrlekOffered()
  const workspaceId = useShellContext()?.workspace?.id
  const request = useOpenOrlek()
  if (!isOffered || !request || !workspaceId) return
  return (
    <Suspense>
      <Orlek key={workspaceId} workspaceId={workspaceId} request={request} />
    </Suspense>
  )
}
