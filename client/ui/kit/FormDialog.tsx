import { type ReactNode, type SubmitEvent, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useText } from '#client/ui/kit/copy.ts'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface FormDialogProps {
  title: ReactNode
  description?: ReactNode
  /** What the button says that saves. */
  saveLabel: string
  /** "danger" for what takes something away. */
  tone?: 'danger'
  /** False while something is missing. */
  canSave?: boolean
  save: () => Promise<unknown>
  onClose: () => void
  className?: string
  /** The fields, one below the other. */
  children: ReactNode
}

/**
 * Asks for something, saves it, and closes. Until it is saved it stays open with all that was entered, and if that fails it
 * says why.
 */
export function FormDialog({
  title,
  description,
  saveLabel,
  tone,
  canSave = true,
  save,
  onClose,
  className,
  children,
}: FormDialogProps) {
  const t = useText()
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function submit(event: SubmitEvent) {
    event.preventDefault()
    if (isSaving || !canSave) return
    setIsSaving(true)
    setProblem(undefined)
    try {
      await save()
      onClose()
    } catch (error) {
      setProblem(error)
      setIsSaving(false)
    }
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || isSaving || onClose()}>
      <DialogContent className={className} {...(!description && { 'aria-describedby': undefined })}>
        <form noValidate onSubmit={event => void submit(event)}>
          <DialogHeader>
            <DialogTitle>{title}</DialogTitle>
            {description && <DialogDescription>{description}</DialogDescription>}
          </DialogHeader>
          <div className="mt-lg flex flex-col gap-lg">
            {children}
            {!!problem && <Notice tone="danger">{localizeUiError(problem)}</Notice>}
          </div>
          <DialogFooter>
            <Button type="button" variant="ghost" disabled={isSaving} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button variant={tone && 'destructive'} busy={isSaving} disabled={!canSave}>
              {saveLabel}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
