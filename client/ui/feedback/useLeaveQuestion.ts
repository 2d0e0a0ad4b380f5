import { useContext, useEffect, useEffectEvent, useRef } from 'react'
import { type To, UNSAFE_NavigationContext, useLocation } from 'react-router'
import { askBeforeLeaving } from '#client/core/navigation/leaving.ts'
import { isTaskPermalinkLocation } from '#client/core/navigation/taskAddresses.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { leavePage, useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'

const pathOf = (to: To) => (typeof to === 'string' ? to.split(/[?#]/)[0] : to.pathname)

/** Asks before somebody leaves a page on which something waits to be saved, whichever way they go. */
export function useLeaveQuestion(isUnsaved: boolean) {
  const dialogs = useAppDialogs()
  const { navigator } = useContext(UNSAFE_NavigationContext)
  const { pathname: here } = useLocation()

  const isLeaving = useRef(false)

  const mayLeave = async () => (isLeaving.current = await dialogs.mayLeave())
  const askThen = async (leave: () => void) => (await mayLeave()) && leave()
  const stays = (pathname: string) => pathname === here || isTaskPermalinkLocation({ pathname }) // a task opens over the page
  const ask = useEffectEvent((path?: string) => path === here || mayLeave())
  const goOn = useEffectEvent((to: To, go: () => void) => {
    if (stays(pathOf(to) || here)) go()
    else void askThen(go)
  })

  useEffect(() => {
    if (!isUnsaved) return
    const { push, replace } = navigator as Record<'push' | 'replace', (this: void, to: To, ...how: unknown[]) => void>
    const guarded =
      (go: typeof push): typeof push =>
      (to, ...how) =>
        goOn(to, () => go(to, ...how))
    const warn = (event: Event) => isLeaving.current || event.preventDefault()
    Object.assign(navigator, { push: guarded(push), replace: guarded(replace) })
    window.addEventListener('beforeunload', warn)
    const takeBack = askBeforeLeaving(path => ask(path))
    return () => {
      takeBack()
      Object.assign(navigator, { push, replace })
      window.removeEventListener('beforeunload', warn)
    }
  }, [isUnsaved, navigator])

  // The way back leads first to an entry that stands for the changes, and only from there to the page before.
  useMobileLayerHistory(isUnsaved, () => void askThen(leavePage), { isEverywhere: true, isLast: true })
}
