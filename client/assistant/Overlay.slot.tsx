/*
 * Places the assistant over the pages and opens it from links. An orlek parameter in the address
 * is turned into a request once and then removed; the panel itself is drawn from what useOpenOrlek
 * returns.
 */
import { Suspense, useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { openOrlek, useOpenOrlek } from '#client/assistant/shared/openOrlek.ts'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'

const Orlek = lazyPage(() => import('#client/assistant/conversation/Orlek.tsx'), 'OrlekAssistant')

/**
 * Loaded on first use, so the controls cost nothing until a link asks for them.
 */
const openControls = async () => (await import('#client/assistant/settings/openOrlekControls.ts')).openOrlekControls()

/** The assistant opens beside every page, wherever somebody asks for it. */
export default function OrlekOverPages() {
  const isOffered = useIsOrlekOffered()
  const workspaceId = useShellContext()?.workspace?.id
  const request = useOpenOrlek()
  // Notifications lead here: to a conversation, to a call ("call:7"), or to the meetings that it attends ("attendance").
  const [search, setSearch] = useSearchParams()
  const session = search.get('orlek')
  useEffect(() => {
    // While the assistant is not offered, the parameter stays in the address. isOffered is a
    // dependency, so the link still works if that changes later.
    if (!isOffered || !session) return
    // "call:7" gives '7'. Anything else gives undefined, including "call:" with nothing after it,
    // and is then taken as a conversation unless it is "attendance".
    const callId = /^call:(.+)$/.exec(session)?.[1]
    if (session === 'attendance') void openControls()
    else openOrlek(callId ? { context: { type: 'call', id: callId } } : { session })
    // Removing the parameter keeps the effect from acting on the same link again; the other
    // parameters stay. Replacing the history entry means that going back does not open the
    // assistant once more.
    setSearch(
      search => {
        search.delete('orlek')
        return search
      },
      { replace: true },
    )
  }, [isOffered, session, setSearch])
  // Has to come after all hooks, as their order may not change between renders. The key below
  // gives each workspace its own assistant, so no state is carried over.
  if (!isOffered || !request || !workspaceId) return
  return (
    <Suspense>
      <Orlek key={workspaceId} workspaceId={workspaceId} request={request} />
    </Suspense>
  )
}
