import '#client/documents/docs/docs.css'
import { useRecord } from '#client/core/data/useRecord.ts'
import DocEditor from '#client/documents/docs/shared/DocEditor.tsx'
import { useText } from '#client/documents/shared/copy.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface DocDialogProps {
  id: string
  title: string
  onClose: () => void
}

/** A document over the page. What is typed waits on the device, however the dialog closes. */
export default function DocDialog({ id, title, onClose }: DocDialogProps) {
  const t = useText()
  const { record: doc, isLoading, error, reload } = useRecord('Doc', id)
  const isGone = !doc && !isLoading && !error
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent savesItself className="md:w-[820px]" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        {doc ? (
          <DocEditor doc={doc} />
        ) : isGone ? (
          <Notice>{t('It was deleted, or you may not see it any more.')}</Notice>
        ) : (
          <UnreadRecords error={error} reload={reload} />
        )}
      </DialogContent>
    </Dialog>
  )
}
