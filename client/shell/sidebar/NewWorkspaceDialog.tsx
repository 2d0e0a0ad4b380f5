import { type SubmitEvent, useState } from 'react'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { workspaces } from '#client/core/data/workspaces.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface NewWorkspaceDialogProps {
  onClose: () => void
  onCreated: (workspaceId: string) => void
}

export function NewWorkspaceDialog({ onClose, onCreated }: NewWorkspaceDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  // The same for every attempt: an answer that is lost on its way must not leave a second workspace behind.
  const [request] = useState(() => newClientRequestId('workspace'))
  const [name, setName] = useState('')
  const [isNameMissing, setIsNameMissing] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function create(event: SubmitEvent) {
    event.preventDefault()
    setIsNameMissing(!name.trim())
    if (isBusy || !name.trim()) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      const created = await workspaces.create({ name: name.trim(), client_request_id: request })
      publishEntityChange('Workspace', 'created', created, 'confirmed', request)
      onClose()
      onCreated(created.id)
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
            <DialogTitle>{t('New workspace')}</DialogTitle>
          </DialogHeader>
          <div className="mt-md grid gap-md">
            <FormField
              label={t('Name')}
              error={isNameMissing && !name.trim() ? t('Workspace name is required.') : undefined}
            >
              <Input value={name} onChange={event => setName(event.target.value)} />
            </FormField>
            {!!problem && <Notice tone="danger">{localizeUiError(problem, language)}</Notice>}
          </div>
          <DialogFooter>
            <Button type="button" variant="outline" disabled={isBusy} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button disabled={isBusy}>{t('Create')}</Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
