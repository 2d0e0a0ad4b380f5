import { useState } from 'react'
import { useText } from '#client/support/staff/copy.ts'
import { appointStaff } from '#client/support/staff/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { isEmailAddress } from '#common/email/compose/parseRecipients.ts'
import { type AppointedRole, appointedRoles } from '#common/support/staff/people.ts'

interface AppointDialogProps {
  nameOf: (role: AppointedRole) => string
  onAppointed: () => void
  onClose: () => void
}

/** Takes somebody into the staff of the platform. */
export function AppointDialog({ nameOf, onAppointed, onClose }: AppointDialogProps) {
  const t = useText()
  const [email, setEmail] = useState('')
  const [name, setName] = useState('')
  const [role, setRole] = useState<AppointedRole>('support')
  return (
    <FormDialog
      title={t('Add somebody to the staff')}
      description={t('Whoever has no account yet gets a mail with the way in.')}
      saveLabel={t('Add')}
      canSave={isEmailAddress(email.trim())}
      save={async () => {
        await appointStaff({ email: email.trim(), full_name: name.trim() || undefined, role })
        onAppointed()
      }}
      onClose={onClose}
    >
      <FormField label={t('Email')}>
        <Input type="email" dir="ltr" value={email} onChange={({ target }) => setEmail(target.value)} />
      </FormField>
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={({ target }) => setName(target.value)} />
      </FormField>
      <FormField label={t('Role')}>
        <Select value={role} onValueChange={next => setRole(next as AppointedRole)}>
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {appointedRoles.map(each => (
              <SelectItem key={each} value={each}>
                {nameOf(each)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
    </FormDialog>
  )
}
