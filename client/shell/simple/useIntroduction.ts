import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

const openViewChooser = createDialog(() => import('#client/shell/simple/SimpleViewChooser.tsx'))

const LOOK_MS = 1000

/** Whether the person is where a workspace opens, and has nothing else before them. */
const isFree = () =>
  !!document.querySelector('#page:is([data-page=Home], [data-page=SimpleDashboard])') &&
  !document.hidden &&
  !document.querySelector('[role=dialog], [role=alertdialog], [role=menu]') &&
  !document.activeElement?.matches('input, textarea, [contenteditable=true]')

/**
 * Asks a person which view they want, on the page with which a workspace opens: whoever comes for something else has that
 * first. It never comes over another question, or over something that they have begun.
 */
export function useIntroduction() {
  const { workspace } = useShellContext()!
  const { search } = useLocation()
  const { needsIntroduction } = useSimpleView()
  // Such an address opens a dialog, as soon as its page is there.
  const isOnTheWay = new URLSearchParams(search).has('simpleAction')
  const isDue = needsIntroduction && !!workspace && !isOnTheWay
  useEffect(() => {
    if (!isDue) return
    let isOver = false
    const end = () => {
      isOver = true
      clearInterval(timer)
    }
    const ask = () => {
      if (isOver || !isFree()) return
      end()
      openViewChooser()
    }
    // While its code is on its way, something else may open, or the page go.
    const timer = setInterval(() => isFree() && openViewChooser.preload().then(ask, end), LOOK_MS)
    return end
  }, [isDue])
}
