import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { isTaskPermalinkLocation } from '#client/core/navigation/taskAddresses.ts'
import { whenPageSettled } from '#client/ui/viewport/whenPageSettled.ts'

/**
 * Names the browser's tab after what the page says it is, so that people find it among their tabs and in their history. An open
 * task names it by itself.
 */
export function usePageTitle() {
  const { pathname, search } = useLocation()
  useEffect(() => {
    if (isTaskPermalinkLocation({ pathname })) return
    function name() {
      const heading = pathname !== '/' && document.querySelector('.rd-os-page h1')?.textContent.trim()
      document.title = heading ? `${heading} · Ririda` : 'Ririda'
      if (heading) later.disconnect()
    }
    const later = new MutationObserver(name)
    const stop = whenPageSettled(document.body, () => {
      if (pathname !== '/') later.observe(document.body, { childList: true, subtree: true }) // some headings come after all else
      name()
    })
    return () => {
      stop()
      later.disconnect()
    }
  }, [pathname, search])
}
