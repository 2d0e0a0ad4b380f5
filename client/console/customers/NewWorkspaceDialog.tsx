import { useState } from 'react'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { WorkspaceLogo } from '#client/admin/shared/WorkspaceLogo.tsx'
import { useText } from '#client/console/customers/copy.ts'
import { platformAdmin } from '#client/console/data.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { passwordMeetsPolicy } from '#common/account/passwordPolicy.ts'
import type { WorkspaceDetail } from '#common/console/functions.ts'

interface NewWorkspaceDialogProps {
  onClose: () => void
  onCreated: (workspace: WorkspaceDetail) => void
}

/** Makes a workspace for a customer, who owns it. */
export function NewWorkspaceDialog({ onClose, onCreated }: NewWorkspaceDialogProps) {
  const t = useText()
  const [form, setForm] = useState({ name: '', ownerEmail: '', customPassword: '', logoUrl: '' })
  // The same for every attempt: an answer that is lost on its way must not leave a second workspace behind.
  const [client_request_id] = useState(() => newClientRequestId('workspace'))
  const { name, ownerEmail, customPassword, logoUrl } = form
  const isWeak = !!customPassword && !passwordMeetsPolicy(customPassword)
  const field = (key: keyof typeof form) => ({
    value: form[key],
    onChange: ({ target }: { target: { value: string } }) => setForm({ ...form, [key]: target.value }),
  })

  async function save() {
    const created = await platformAdmin.createWorkspace({
      client_request_id,
      name: name.trim(),
      ownerEmail: ownerEmail.trim(),
      ...(customPassword && { customPassword }),
      ...(logoUrl && { logoUrl }),
    })
    onCreated(created)
  }
  return (
    <FormDialog
      title={t('New workspace')}
      saveLabel={t('Create workspace')}
      canSave={!!name.trim() && /\S@\S/.test(ownerEmail) && !isWeak}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input maxLength={200} {...field('name')} />
      </FormField>
      <FormField
        label={t('Email address of its owner')}
        hint={t('Whoever has no account yet gets a link, with which they choose a password.')}
      >
        <Input type="email" autoComplete="off" {...field('ownerEmail')} />
      </FormField>
      <FormField
        label={t('Password for new accounts')}
        hint={t('Not needed. The accounts that the workspace makes for its people begin with it.')}
        error={
          isWeak
            ? t('It needs 8 characters, with an uppercase and a lowercase letter, a number and a special character.')
            : undefined
        }
      >
        <PasswordInput autoComplete="new-password" {...field('customPassword')} />
      </FormField>
      <WorkspaceLogo
        workspace={{ name, logo_url: logoUrl }}
        onChange={logoUrl => setForm(now => ({ ...now, logoUrl }))}
      />
    </FormDialog>
  )
}
