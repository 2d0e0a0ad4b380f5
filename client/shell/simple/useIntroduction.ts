import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

const openViewChooser = createDialog(() => import('#client/shell/simple/SimpleViewChooser.tsx'))

const LOOK_MS = 1000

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
    const timer = setInterval(() => {
      if (!document.querySelector('#page:is([data-page=Home], [data-page=SimpleDashboard])')) return
      if (document.hidden || document.querySelector('[role=dialog], [role=alertdialog], [role=menu]')) return
      if (document.activeElement?.matches('input, textarea, [contenteditable=true]')) return
      clearInterval(timer)
      openViewChooser()
    }, LOOK_MS)
    return () => clearInterval(timer)
  }, [isDue])
}
