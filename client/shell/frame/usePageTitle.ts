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
    return whenPageSettled(document.body, () => {
      const heading = pathname !== '/' && document.querySelector('.rd-os-page h1')?.textContent.trim()
      document.title = heading ? `${heading} · Ririda` : 'Ririda'
    })
  }, [pathname, search])
}
