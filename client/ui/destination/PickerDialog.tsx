import './PickerDialog.css'
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/ui/destination/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

export interface PickerProps<Choice> {
  open: boolean
  onOpenChange: (open: boolean) => void
  title?: string
  description?: string
  confirmLabel?: string
  /** The picker waits for what this does, and closes. If it fails, the picker stays and says why. */
  onConfirm: (choice: Choice) => unknown
}

/** What becomes of a choice once it is confirmed. */
export interface Confirmation<Choice> {
  confirm: (choice: Choice) => Promise<void>
  isBusy: boolean
  error: unknown
}

interface PickerDialogProps<Choice> extends PickerProps<Choice> {
  children: (confirmation: Confirmation<Choice>) => ReactNode
}

/** Asks where something is to go. */
export function PickerDialog<Choice>(props: PickerDialogProps<Choice>) {
  const { open, onOpenChange, title, description, onConfirm, children } = props
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  const [error, setError] = useState<unknown>()

  async function confirm(choice: Choice) {
    if (isBusy) return
    setIsBusy(true)
    setError(undefined)
    try {
      await onConfirm(choice)
      onOpenChange(false)
    } catch (failure) {
      setError(failure)
    } finally {
      setIsBusy(false)
    }
  }
  function change(isOpen: boolean) {
    if (isBusy) return
    setError(undefined)
    onOpenChange(isOpen)
  }

  return (
    <Dialog open={open} onOpenChange={change}>
      <DialogContent className="destination-picker" aria-busy={isBusy} onOpenAutoFocus={focusSearch}>
        <DialogHeader>
          <DialogTitle>{title ?? t('Choose destination')}</DialogTitle>
          {description && <DialogDescription>{description}</DialogDescription>}
        </DialogHeader>
        {children({ confirm, isBusy, error })}
      </DialogContent>
    </Dialog>
  )
}

/** Typing begins at once, but on a phone the keyboard would cover the places before anybody has seen them. */
export function focusSearch(event: Event) {
  event.preventDefault()
  const dialog = event.currentTarget as HTMLElement
  const field = matchMedia('(pointer: coarse)').matches ? null : dialog.querySelector('input')
  ;(field ?? dialog).focus()
}

/** What could not be read, and the way on. */
export function Trouble({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  return <ErrorNotice error={error} className="text-start" onRetry={onRetry} />
}

/** Arrows go into a place and out again, along the line of reading. */
export function useLineKeys() {
  const isRightToLeft = useLanguage().language === 'fa'
  return {
    isAhead: ({ key }: KeyboardEvent) => key === (isRightToLeft ? 'ArrowLeft' : 'ArrowRight'),
    isBack: ({ key }: KeyboardEvent) => key === 'Backspace' || key === (isRightToLeft ? 'ArrowRight' : 'ArrowLeft'),
  }
}

interface PickerLineProps {
  steps: { name: string; onOpen: () => void }[]
  disabled?: boolean
}

/** The way to the place that is open. Every step leads back to it. */
export function PickerLine({ steps, disabled }: PickerLineProps) {
  const t = useText()
  return (
    <nav aria-label={t('Location')}>
      <ol className="destination-line">
        {steps.map(({ name, onOpen }, at) => (
          <li key={at}>
            <button
              type="button"
              disabled={disabled}
              aria-current={at === steps.length - 1 ? 'location' : undefined}
              onClick={onOpen}
            >
              <bdi>{name}</bdi>
            </button>
          </li>
        ))}
      </ol>
    </nav>
  )
}

interface PickerFooterProps {
  confirmLabel: string
  isBusy: boolean
  error: unknown
  /** Nothing, while there is nothing to confirm. */
  onConfirm?: () => void
  /** What is chosen. */
  children?: ReactNode
}

export function PickerFooter({ confirmLabel, isBusy, error, onConfirm, children }: PickerFooterProps) {
  const t = useText()
  return (
    <>
      <ErrorNotice error={error} className="mt-md" />
      <DialogFooter>
        {children}
        <DialogClose>
          <Button type="button" variant="outline" disabled={isBusy}>
            {t('Cancel')}
          </Button>
        </DialogClose>
        <Button type="button" busy={isBusy} disabled={!onConfirm} onClick={onConfirm}>
          {confirmLabel}
        </Button>
      </DialogFooter>
    </>
  )
}
