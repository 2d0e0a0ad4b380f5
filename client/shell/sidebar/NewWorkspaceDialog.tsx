import { type ChangeEvent, type SubmitEvent, useRef, useState } from 'react'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { workspaces } from '#client/core/data/workspaces.ts'
import { integrations } from '#client/core/files/uploads.ts'
import { localizeUiError, requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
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
  const logoInput = useRef<HTMLInputElement>(null)
  const [logo, setLogo] = useState('')
  const [percent, setPercent] = useState<number>()
  const isUploading = percent !== undefined
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function chooseLogo({ target }: ChangeEvent<HTMLInputElement>) {
    const [file] = target.files ?? []
    target.value = '' // the same file can be chosen again
    if (!file) return
    setPercent(0)
    setProblem(undefined)
    try {
      const { file_url } = await integrations.Core.UploadFile({
        file,
        purpose: 'workspace-logo',
        onUploadProgress: ({ loaded, total }) => setPercent(total ? Math.round((100 * loaded) / total) : 0),
      })
      setLogo(file_url)
    } catch (error) {
      setProblem(requestErrorText(error, language, t('Logo upload failed. Please try again.')))
    }
    setPercent(undefined)
  }

  async function create(event: SubmitEvent) {
    event.preventDefault()
    setIsNameMissing(!name.trim())
    if (isBusy || !name.trim()) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      const created = await workspaces.create({
        name: name.trim(),
        logo_url: logo || undefined,
        client_request_id: request,
      })
      publishEntityChange('Workspace', 'created', created, 'confirmed', request)
      onClose()
      onCreated(created.id)
    } catch (error) {
      setProblem(error)
      setIsBusy(false)
    }
  }

  const look = { name, logo_url: logo }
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
            <div className="flex items-center gap-md">
              <WorkspaceMark workspace={look} />
              <Button
                type="button"
                variant="secondary"
                size="sm"
                disabled={isUploading}
                onClick={() => logoInput.current!.click()}
              >
                {isUploading ? t('Uploading… {0}%', percent) : t('Choose a logo')}
              </Button>
              <input ref={logoInput} type="file" accept="image/*" hidden onChange={event => void chooseLogo(event)} />
            </div>
            {!!problem && <Notice tone="danger">{localizeUiError(problem, language)}</Notice>}
          </div>
          <DialogFooter>
            <Button type="button" variant="outline" disabled={isBusy} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button disabled={isBusy || isUploading}>{t('Create')}</Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
