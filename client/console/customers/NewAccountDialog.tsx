import { useState } from 'react'
import { useText } from '#client/console/customers/copy.ts'
import { platformAdmin } from '#client/console/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { WorkspaceDetail } from '#common/console/functions.ts'

interface NewAccountDialogProps {
  /** Takes the person in. */
  workspace?: WorkspaceDetail
  onClose: () => void
}

/** Makes an account, whose owner gets a link with which they choose a password. */
export function NewAccountDialog({ workspace, onClose }: NewAccountDialogProps) {
  const t = useText()
  const [email, setEmail] = useState('')
  const [fullName, setFullName] = useState('')
  const usual = workspace?.roles.find(({ isDefault }) => isDefault)
  const [roleId, setRoleId] = useState((usual ?? workspace?.roles[0])?.id)

  async function save() {
    await platformAdmin.createUser({ email: email.trim(), fullName, workspaceId: workspace?.id, roleId })
    toast({ title: t('The link is on its way to {0}', email.trim()) })
  }
  return (
    <FormDialog
      title={workspace ? t('New account in {0}', workspace.name) : t('New account')}
      description={t('The person gets a mail, and chooses a password themselves.')}
      saveLabel={t('Create account')}
      canSave={/\S@\S/.test(email)}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Email address')}>
        <Input type="email" autoComplete="off" value={email} onChange={event => setEmail(event.target.value)} />
      </FormField>
      <FormField label={t('Full name')}>
        <Input maxLength={200} value={fullName} onChange={event => setFullName(event.target.value)} />
      </FormField>
      {workspace && (
        <FormField
          label={t('Role')}
          hint={!usual && t('People work here already. They see the newcomer as a guest, and can give them more.')}
        >
          <Select value={roleId} onValueChange={setRoleId}>
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {workspace.roles.map(({ id, name }) => (
                <SelectItem key={id} value={id}>
                  {name}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      )}
    </FormDialog>
  )
}
