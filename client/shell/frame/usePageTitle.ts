import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { whenPageSettled } from '#client/ui/viewport/whenPageSettled.ts'

/** Names the browser's tab after what the page says it is, so that people find it among their tabs and in their history. */
export function usePageTitle() {
  const { pathname, search } = useLocation()
  useEffect(
    () =>
      whenPageSettled(document.body, () => {
        const heading = pathname !== '/' && document.querySelector('.rd-os-page h1')?.textContent.trim()
        document.title = heading ? `${heading} · Ririda` : 'Ririda'
      }),
    [pathname, search],
  )
}
