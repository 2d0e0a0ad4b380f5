import { useRef } from 'react'
import { useText } from '#client/remote/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '#client/ui/kit/Dialog.tsx'

/** Whoever closes it in any way does not give control away. */
export function ControlQuestion({ name, onAnswer }: { name: string; onAnswer: (isGiven: boolean) => void }) {
  const t = useText()
  const title = useRef<HTMLHeadingElement>(null)
  return (
    <Dialog open historyBack={false} onOpenChange={isOpen => isOpen || onAnswer(false)}>
      <DialogContent
        role="alertdialog"
        hideCloseButton
        onOpenAutoFocus={event => {
          // A key that was meant for something else must not answer for the person.
          event.preventDefault()
          title.current?.focus()
        }}
      >
        <DialogTitle ref={title} tabIndex={-1}>
          {t('{0} asks to use this page', name)}
        </DialogTitle>
        <DialogDescription>{t('They can click and type here in your name, until you stop it.')}</DialogDescription>
        <div className="mt-lg flex justify-end gap-sm">
          <Button variant="outline" onClick={() => onAnswer(false)}>
            {t('Decline')}
          </Button>
          <Button onClick={() => onAnswer(true)}>{t('Allow control')}</Button>
        </div>
      </DialogContent>
    </Dialog>
  )
}
