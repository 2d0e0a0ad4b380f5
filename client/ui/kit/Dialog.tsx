import './Dialog.css'
import { Dialog as Parts } from 'radix-ui'
import type { ComponentProps, ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/kit/copy.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface DialogProps extends ComponentProps<typeof Parts.Root> {
  /** False: it adds no step to the browser's history. */
  historyBack?: boolean
}

/** `onOpenChange` gets false when the person closes it: with the close button, Escape, or a click outside. */
export function Dialog(props: DialogProps) {
  const { historyBack: _, ...rest } = props // PROVISIONAL: a phone's way back does not close it yet
  return <Parts.Root {...rest} />
}

/** Takes the button that opens the dialog as its one child. */
export function DialogTrigger(props: ComponentProps<typeof Parts.Trigger>) {
  return <Parts.Trigger asChild {...props} />
}

/** Takes the button that closes the dialog as its one child. */
export function DialogClose(props: ComponentProps<typeof Parts.Close>) {
  return <Parts.Close asChild {...props} />
}

export interface DialogContentProps extends ComponentProps<typeof Parts.Content> {
  overlayClassName?: string
  hideOverlay?: boolean
  /** Darkens the page behind a dialog that is not `modal`. */
  nonModalBackdrop?: boolean
  onNonModalBackdropClick?: () => void
  closeLabel?: string
  hideCloseButton?: boolean
}

/** Holds a DialogHeader with a DialogTitle, the body, and a DialogFooter. On a phone it is a sheet. */
export function DialogContent({
  overlayClassName,
  hideOverlay,
  nonModalBackdrop,
  onNonModalBackdropClick,
  closeLabel,
  hideCloseButton,
  className,
  children,
  ...props
}: DialogContentProps) {
  const t = useText()
  return (
    <Parts.Portal>
      {!hideOverlay && <Parts.Overlay className={classNames('rd-scrim', overlayClassName)} />}
      {nonModalBackdrop && (
        <div
          role="presentation"
          className={classNames('rd-scrim', overlayClassName)}
          onClick={onNonModalBackdropClick}
        />
      )}
      <Parts.Content className={classNames('rd-dialog', className)} {...props}>
        {children}
        {!hideCloseButton && (
          <DialogClose>
            <RiridaIconButton label={closeLabel ?? t('Close')} className="rd-dialog-close">
              <CloseGlyph />
            </RiridaIconButton>
          </DialogClose>
        )}
      </Parts.Content>
    </Parts.Portal>
  )
}

interface DialogHeaderProps extends ComponentProps<'div'> {
  icon?: ReactNode
  /** "danger" for a question about something that can not be undone. */
  tone?: 'default' | 'danger'
}

export function DialogHeader({ icon, tone = 'default', className, children, ...props }: DialogHeaderProps) {
  return (
    <div className={classNames('rd-dialog-header', className)} {...props}>
      {icon && <span className={`rd-dialog-badge rd-dialog-badge--${tone}`}>{icon}</span>}
      {children}
    </div>
  )
}

export function DialogTitle({ className, ...props }: ComponentProps<typeof Parts.Title>) {
  return <Parts.Title className={classNames('rd-dialog-title', className)} {...props} />
}

export function DialogDescription({ className, ...props }: ComponentProps<typeof Parts.Description>) {
  return <Parts.Description className={classNames('rd-dialog-description', className)} {...props} />
}

/** The answers, the main one last. */
export function DialogFooter({ className, ...props }: ComponentProps<'div'>) {
  return <div className={classNames('rd-dialog-footer', className)} {...props} />
}
