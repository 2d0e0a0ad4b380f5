/*
 * Shows a dialog in place of an editor while its record is read: waiting rows, or the error with a
 * button to try again. When there is neither loading nor an error it calls `onClose` by itself. So
 * whoever shows it must put the editor in its place as soon as the record has come, or success
 * would close it too.
 */
import { useEffect } from 'react'
import { useText } from '#client/crm/records/shared/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

interface WaitingEditorProps {
  /** As `useRecord` tells it. */
  from: { isLoading: boolean; error: unknown; reload: () => void }
  onClose: () => void
}

/** Stands where somebody is about to change a record, until it is there. It closes if the record is gone or closed to them. */
export function WaitingEditor({ from: { isLoading, error, reload }, onClose }: WaitingEditorProps) {
  const t = useText()
  const isGone = !isLoading && !error
  // Left to an effect, as the owner's state must not be set during render. A new `onClose` while
  // this is still mounted runs it again, so closing twice must do no harm.
  useEffect(() => {
    if (isGone) onClose()
  }, [isGone, onClose])
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Checking current access')}</DialogTitle>
          <DialogDescription>{!error && t('Checking access and the current version…')}</DialogDescription>
        </DialogHeader>
        {error ? <ErrorNotice error={error} /> : <WaitingRows className="h-row" count={4} />}
        <DialogFooter>
          <Button variant="ghost" onClick={onClose}>
            {t('Close')}
          </Button>
          {!!error && <Button onClick={reload}>{t('Try again')}</Button>}
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
