import './Dialog.css'
import { Dialog as Parts } from 'radix-ui'
import { type ComponentProps, createContext, type ReactNode, use } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/kit/copy.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { isClickKept } from '#client/ui/kit/keepClick.ts'
import { returnFocus } from '#client/ui/kit/returnFocus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useFocusOrigin } from '#client/ui/kit/useFocusOrigin.ts'
import { useLayer } from '#client/ui/kit/useLayer.ts'
import { useTyped } from '#client/ui/kit/useTyped.ts'

interface DialogProps extends ComponentProps<typeof Parts.Root> {
  /** False: a phone's way back does not close it. */
  historyBack?: boolean
}

interface OpenDialog {
  /** What had the focus before. */
  origin: HTMLElement | null
  typed: ReturnType<typeof useTyped>
  close: () => void
}

const OpenDialogContext = createContext<OpenDialog | null>(null)

/** `onOpenChange` gets false when the person closes it: with the close button, Escape, the way back, or a click outside. */
export function Dialog({ historyBack, ...props }: DialogProps) {
  const typed = useTyped()
  const layer = useLayer(props, historyBack, true, typed.leave)
  const origin = useFocusOrigin(layer.open)
  return (
    <OpenDialogContext value={{ origin, typed, close: () => layer.onOpenChange(false) }}>
      <Parts.Root {...props} {...layer} />
    </OpenDialogContext>
  )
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
  /** What is typed in it is saved, or asked about, however it closes. */
  savesItself?: boolean
}

/** A mouse beside a popover closes that alone, and not also the dialog in which it is open. */
const isPopoverOnTop = () =>
  !![...document.querySelectorAll(':is(.rd-dialog, .rd-popover)[data-state=open]')].at(-1)?.matches('.rd-popover')

/**
 * Holds a DialogHeader with a DialogTitle, the body, and a DialogFooter. On a phone it is a sheet. Once something is typed in it,
 * a click beside it does not close it, and Escape and the way back ask first: a slip would take all that away.
 */
export function DialogContent({
  overlayClassName,
  hideOverlay,
  nonModalBackdrop,
  onNonModalBackdropClick,
  closeLabel,
  hideCloseButton,
  savesItself,
  onCloseAutoFocus,
  onInteractOutside,
  onEscapeKeyDown,
  onInput,
  className,
  children,
  ...props
}: DialogContentProps) {
  const t = useText()
  const { origin, typed, close } = use(OpenDialogContext)!
  const giveFocusBack = (event: Event) => {
    onCloseAutoFocus?.(event)
    if (event.defaultPrevented) return
    event.preventDefault()
    returnFocus(origin)
  }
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
      <Parts.Content
        onCloseAutoFocus={giveFocusBack}
        data-saved={savesItself || undefined}
        onInput={event => {
          typed.follow(event)
          onInput?.(event)
        }}
        onInteractOutside={event => {
          onInteractOutside?.(event)
          if (typed.hasTyped() || isClickKept() || isPopoverOnTop()) event.preventDefault()
        }}
        onEscapeKeyDown={event => {
          onEscapeKeyDown?.(event)
          if (event.isComposing) event.preventDefault() // it ends the choice of a letter
          if (event.defaultPrevented || !typed.hasTyped()) return
          event.preventDefault()
          void typed.leave(close)
        }}
        className={classNames('rd-dialog', className)}
        {...props}
      >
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
