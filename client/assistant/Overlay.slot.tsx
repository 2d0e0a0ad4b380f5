import { Suspense, useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { openOrlek, openSession, useOpenOrlek } from '#client/assistant/shared/openOrlek.ts'
import { useIsOrlekOffered } from '#client/assistant/shared/useIsOrlekOffered.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'

const Orlek = lazyPage(() => import('#client/assistant/conversation/Orlek.tsx'), 'OrlekAssistant')

/** Notifications lead to what the assistant has said, "?orlek=" and the conversation, or to a call: "?orlek=call:7". */
function useLinkToOrlek(isOffered: boolean) {
  const [search, setSearch] = useSearchParams()
  const wanted = search.get('orlek')
  useEffect(() => {
    if (!wanted || !isOffered) return
    const callId = /^call:(.+)$/.exec(wanted)?.[1]
    openOrlek(callId ? { context: { type: 'call', id: callId } } : {})
    if (!callId) openSession(wanted)
    setSearch(
      known => {
        known.delete('orlek')
        return known
      },
      { replace: true },
    )
  }, [wanted, isOffered, setSearch])
}

/** The assistant opens beside every page, wherever somebody asks for it. */
export default function OrlekOverPages() {
  const isOffered = useIsOrlekOffered()
  const workspaceId = useShellContext()?.workspace?.id
  const request = useOpenOrlek()
  useLinkToOrlek(isOffered && !!workspaceId)
  if (!isOffered || !request || !workspaceId) return
  return (
    <Suspense>
      <Orlek key={workspaceId} workspaceId={workspaceId} request={request} />
    </Suspense>
  )
}
