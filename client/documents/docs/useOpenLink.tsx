import type { MouseEvent } from 'react'
import { openFile } from '#client/core/files/openFile.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { apiFilePreviewUrl } from '#client/ui/text/storedFileLinks.ts'

/** For the text of a document: whoever presses a link in it goes there, and whoever selects its words goes on writing. */
export function useOpenLink() {
  const t = useText()
  return (event: MouseEvent) => {
    const link = (event.target as Element).closest<HTMLAnchorElement>('.rich-text a[href]')
    if (!link) return
    event.preventDefault()
    if (!getSelection()?.isCollapsed) return
    if (!apiFilePreviewUrl(link.href)) return void window.open(link.href, '_blank', 'noopener,noreferrer')
    const name = link.textContent
    void attempt(() => openFile(link.href, name), { failed: t('“{0}” could not be opened', name) })
  }
}
