/*
 * Blocks the screen with one formal notice until its reader ticks a box and acknowledges it. The
 * dialog is permanently open and has no way to close itself: the parent has to take it away once
 * onAcknowledge has succeeded. Ticking enables the button, submitting calls the parent, and a
 * failure is shown in place so that the reader can try again.
 */
import { type SubmitEvent, useEffect, useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/office/notices/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { FormalNotice } from '#common/office/notices/formalNotice.ts'

interface FormalNoticeDialogProps {
  notice: FormalNotice
  onAcknowledge: () => Promise<void>
}

/**
 * Cancels the default of both the Escape key and a click outside, each of which would otherwise
 * ask the dialog to close.
 */
const stay = (event: Event) => event.preventDefault()

/** Whoever was typing when it came does not tick anything, and it scrolls by keys. */
function focusWhole(event: Event) {
  // Keeps the focus off the first control, the checkbox, and puts it on the dialog content as a
  // whole.
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus()
}

/** A notice that stays until the person says that they have read it. */
export default function FormalNoticeDialog({ notice, onAcknowledge }: FormalNoticeDialogProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [isRead, setIsRead] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  // Shortcuts would open something over it, also after a click beside it.
  useEffect(() => {
    // Runs on document while the event bubbles, so controls inside the dialog have already had the
    // key; what it cuts off are bubbling listeners on window.
    const keep = (event: KeyboardEvent) => event.stopPropagation()
    document.addEventListener('keydown', keep)
    return () => document.removeEventListener('keydown', keep)
  }, [])

  async function submit(event: SubmitEvent) {
    event.preventDefault()
    // The button is already disabled or busy in these cases; this also stops a submit that comes
    // by another way.
    if (!isRead || isBusy) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      await onAcknowledge()
    } catch (error) {
      // The tick stays set, so a retry takes just one more press, which clears the old problem
      // first.
      setProblem(error)
    }
    // Runs after success and failure alike, because the catch above swallows the error.
    setIsBusy(false)
  }

  return (
    <Dialog open historyBack={false}>
      <DialogContent
        hideCloseButton
        aria-describedby={undefined}
        onEscapeKeyDown={stay}
        onInteractOutside={stay}
        onOpenAutoFocus={focusWhole}
        className="md:w-[560px]"
      >
        <DialogHeader className="flex-col items-start">
          <span className="type-caption text-muted">{t('Formal notice')}</span>
          <DialogTitle>
            <bdi>{notice.title}</bdi>
          </DialogTitle>
          <p className="type-caption text-muted">
            <bdi>{notice.authorName}</bdi> · {formatDate(notice.sentAt, { dateStyle: 'long', timeStyle: 'short' })}
          </p>
        </DialogHeader>
        <form noValidate onSubmit={event => void submit(event)} className="mt-lg flex flex-col gap-lg">
          <p dir="auto" className="break-words whitespace-pre-wrap">
            {notice.body}
          </p>
          <Checkbox checked={isRead} disabled={isBusy} onCheckedChange={setIsRead}>
            {t('I have read and understood this notice.')}
          </Checkbox>
          <ErrorNotice error={problem} />
          <DialogFooter>
            <Button busy={isBusy} disabled={!isRead}>
              {t('Acknowledge and continue')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
