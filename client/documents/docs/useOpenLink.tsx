import type { MouseEvent } from 'react'
import { downloadFile } from '#client/core/files/downloads.ts'
import { openFile } from '#client/core/files/openFile.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { apiFilePreviewUrl } from '#client/ui/text/storedFileLinks.ts'

/** For the text of a document: whoever presses a link in it goes there, and whoever selects its words goes on writing. */
export function useOpenLink() {
  const t = useText()
  async function open(address: string, name: string) {
    const failed = t('“{0}” could not be opened', name)
    try {
      await openFile(address, name)
    } catch (error) {
      const canBeSaved = (error as { code?: string }).code === 'NO_VIEWER'
      const save = () => void attempt(() => downloadFile(address, name), { failed })
      toast({
        variant: 'destructive',
        title: failed,
        description: localizeUiError(error),
        action: canBeSaved ? <ToastAction onClick={save}>{t('Download')}</ToastAction> : undefined,
      })
    }
  }
  return (event: MouseEvent) => {
    const link = (event.target as Element).closest<HTMLAnchorElement>('.rich-text a[href]')
    if (!link) return
    event.preventDefault()
    if (!getSelection()?.isCollapsed) return
    if (!apiFilePreviewUrl(link.href)) return void window.open(link.href, '_blank', 'noopener,noreferrer')
    void open(link.href, link.textContent)
  }
}
