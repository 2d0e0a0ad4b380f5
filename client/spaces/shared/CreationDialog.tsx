import { type ReactNode, type SubmitEvent, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/spaces/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface CreationDialogProps {
  title: string
  /** The name of what it will lie in. */
  place?: string
  /** What to say to somebody who gives it no name. */
  nameError: string
  onClose: () => void
  /** The dialog waits for it, and stays with all that was typed if it fails. */
  onCreate: (name: string) => Promise<unknown>
  /** What else is asked. */
  children?: ReactNode
}

/** Asks for the name of something new, and whatever else it needs. */
export function CreationDialog({ title, place, nameError, onClose, onCreate, children }: CreationDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const [name, setName] = useState('')
  const [isNameMissing, setIsNameMissing] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function create(event: SubmitEvent) {
    event.preventDefault()
    if (isBusy) return
    setIsNameMissing(!name.trim())
    if (!name.trim()) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      await onCreate(name.trim())
      onClose()
    } catch (error) {
      setProblem(error)
      setIsBusy(false)
    }
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || isBusy || onClose()}>
      <DialogContent>
        <form noValidate onSubmit={event => void create(event)}>
          <DialogHeader>
            <DialogTitle>{title}</DialogTitle>
            {place && (
              <DialogDescription>
                <bdi>{place}</bdi>
              </DialogDescription>
            )}
          </DialogHeader>
          <div className="mt-md grid gap-md">
            <FormField label={t('Name')} error={isNameMissing && !name.trim() ? nameError : undefined}>
              <Input value={name} onChange={event => setName(event.target.value)} />
            </FormField>
            {children}
            {!!problem && <Notice tone="danger">{localizeUiError(problem, language)}</Notice>}
          </div>
          <DialogFooter>
            <Button type="button" variant="outline" disabled={isBusy} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button disabled={isBusy}>{isBusy ? t('Creating…') : t('Create')}</Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
