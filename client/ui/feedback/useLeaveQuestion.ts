import { useContext, useEffect, useEffectEvent, useRef } from 'react'
import { parsePath, type To, UNSAFE_NavigationContext, useLocation } from 'react-router'
import { askBeforeLeaving, isSamePage } from '#client/core/navigation/leaving.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { leavePage, useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'

/** While the person goes where they have said, or the page takes another address for itself, nobody is asked (again). */
let isSure = false
function pass(go: () => unknown) {
  isSure = true
  try {
    void go()
  } finally {
    isSure = false
  }
}

/**
 * Asks before somebody leaves a page on which something waits to be saved, whichever way they go. `isByQuery`: what follows the path
 * of the page says what is open there, such as which form. Answers how the page takes another address for itself, which asks nobody.
 */
export function useLeaveQuestion(isUnsaved: boolean, { isByQuery = false } = {}) {
  const dialogs = useAppDialogs()
  const { navigator } = useContext(UNSAFE_NavigationContext)
  const here = useLocation()

  const isLeaving = useRef(false)

  const mayLeave = async () => (isLeaving.current = await dialogs.mayLeave())
  const askThen = async (leave: () => void) => (await mayLeave()) && pass(leave)
  const ask = useEffectEvent(mayLeave)
  const stays = useEffectEvent((next: Pick<Location, 'pathname' | 'search'>) => isSamePage(next, here, isByQuery))
  const goOn = useEffectEvent((to: To, go: () => void) => {
    const { pathname = here.pathname, search = '' } = typeof to === 'string' ? parsePath(to) : to
    if (isSure || stays({ pathname, search })) go()
    else void askThen(go)
  })

  useEffect(() => {
    if (!isUnsaved) return
    const { push, replace } = navigator as Record<'push' | 'replace', (this: void, to: To, ...how: unknown[]) => void>
    let isOver = false
    const guarded =
      (go: typeof push): typeof push =>
      (to, ...how) =>
        isOver ? go(to, ...how) : goOn(to, () => go(to, ...how))
    const own = { push: guarded(push), replace: guarded(replace) }
    const warn = (event: Event) => isLeaving.current || event.preventDefault()
    Object.assign(navigator, own)
    window.addEventListener('beforeunload', warn)
    const takeBack = askBeforeLeaving(
      () => ask(),
      next => stays(next),
    )
    return () => {
      isOver = true
      takeBack()
      // Another question that has come since goes by this one.
      if (navigator.push === own.push) Object.assign(navigator, { push, replace })
      window.removeEventListener('beforeunload', warn)
    }
  }, [isUnsaved, navigator])

  // The way back leads first to an entry that stands for the changes, and only from there to the page before.
  useMobileLayerHistory(isUnsaved, () => void askThen(leavePage), { isEverywhere: true, isLast: true })

  return pass
}
