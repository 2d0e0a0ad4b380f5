import { Suspense, useEffect, useState } from 'react'
import type { OrlekRequest } from '#client/assistant/shared/openOrlek.ts'
import { useIsOrlekOffered } from '#client/assistant/shared/useIsOrlekOffered.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'

const Orlek = lazyPage(() => import('#client/assistant/conversation/Orlek.tsx'), 'OrlekAssistant')

/** The assistant opens over every page, wherever somebody asks for it. */
export default function OrlekOverPages() {
  const isOffered = useIsOrlekOffered()
  const workspaceId = useShellContext()?.workspace?.id
  const [request, setRequest] = useState<OrlekRequest>()
  useEffect(() => {
    if (!isOffered) return
    const open = ({ detail }: CustomEvent<OrlekRequest>) => setRequest(detail)
    window.addEventListener('ririda:orlek-open', open)
    return () => window.removeEventListener('ririda:orlek-open', open)
  }, [isOffered])
  if (!isOffered || !request || !workspaceId) return
  return (
    <Suspense>
      <Orlek key={workspaceId} workspaceId={workspaceId} request={request} close={() => setRequest(undefined)} />
    </Suspense>
  )
}
