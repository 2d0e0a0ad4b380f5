import { type SubmitEvent, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/spaces/copy.ts'
import type { SpaceDraft } from '#client/spaces/shared/createSpaceWithInitialItems.ts'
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
import { Switch } from '#client/ui/kit/Switch.tsx'
import type { InitialItem } from '#common/spaces/functions.ts'

interface NewPlaceDialogProps {
  title: string
  /** The name of what it will lie in. */
  place?: string
  privacy: { label: string; on: string; off: string }
  /** Asks for a first folder and list too. */
  hasFirstItems?: boolean
  onClose: () => void
  /** The dialog waits for it, and stays with all that was typed if it fails. */
  onSave: (draft: SpaceDraft) => Promise<unknown>
}

/** Asks what a new space or list is to be called, and who may open it. */
export function NewPlaceDialog({ title, place, privacy, hasFirstItems, onClose, onSave }: NewPlaceDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const [name, setName] = useState('')
  const [isPrivate, setIsPrivate] = useState(false)
  const [folder, setFolder] = useState('')
  const [list, setList] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const [isNameMissing, setIsNameMissing] = useState(false)

  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (isSaving) return
    setIsNameMissing(!name.trim())
    if (!name.trim()) return
    const items: InitialItem[] = [
      { type: 'folder', name: folder.trim() },
      { type: 'list', name: list.trim() },
    ]
    setIsSaving(true)
    setProblem(undefined)
    try {
      await onSave({ name: name.trim(), is_private: isPrivate, initial_items: items.filter(item => item.name) })
      onClose()
    } catch (error) {
      setProblem(error)
      setIsSaving(false)
    }
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || isSaving || onClose()}>
      <DialogContent>
        <form noValidate onSubmit={event => void save(event)}>
          <DialogHeader>
            <DialogTitle>{title}</DialogTitle>
            {place && (
              <DialogDescription>
                <bdi>{place}</bdi>
              </DialogDescription>
            )}
          </DialogHeader>
          <div className="mt-md grid gap-md">
            <FormField label={t('Name')} error={isNameMissing ? t('Please enter a name.') : undefined}>
              <Input value={name} onChange={event => setName(event.target.value)} />
            </FormField>
            {hasFirstItems && (
              <div className="grid gap-md md:grid-cols-2">
                <FormField label={t('First folder (optional)')}>
                  <Input value={folder} onChange={event => setFolder(event.target.value)} />
                </FormField>
                <FormField label={t('First list (optional)')}>
                  <Input value={list} onChange={event => setList(event.target.value)} />
                </FormField>
              </div>
            )}
            <Switch checked={isPrivate} onCheckedChange={setIsPrivate}>
              {privacy.label}
              <span className="block type-caption text-muted">{isPrivate ? privacy.on : privacy.off}</span>
            </Switch>
            {!!problem && <Notice tone="danger">{localizeUiError(problem, language)}</Notice>}
          </div>
          <DialogFooter>
            <Button type="button" variant="outline" disabled={isSaving} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button disabled={isSaving}>{isSaving ? t('Creating…') : t('Create')}</Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
