import './InboxDetailSheet.css'
import type { ReactNode } from 'react'
import { InboxDetailDragHandle } from '#client/inbox/list/InboxDetailDragHandle.tsx'
import { useText } from '#client/inbox/shared/copy.ts'
import { Dialog, DialogContent, DialogTitle } from '#client/ui/kit/Dialog.tsx'

interface InboxDetailSheetProps {
  onClose: () => void
  children: ReactNode
}

/** On a phone what is open rises from the lower edge, over the list. */
export function InboxDetailSheet({ onClose, children }: InboxDetailSheetProps) {
  const t = useText()
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent
        data-inbox-detail-popup
        className="inbox-detail-sheet"
        aria-describedby={undefined}
        hideCloseButton
        savesItself
      >
        <DialogTitle className="sr-only">{t('Notification')}</DialogTitle>
        <InboxDetailDragHandle label={t('Close')} onClose={onClose} />
        {children}
      </DialogContent>
    </Dialog>
  )
}
