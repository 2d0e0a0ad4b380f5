import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/email/mailbox/copy.ts'
import { saveMailLabel } from '#client/email/mailbox/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface LabelDialogProps {
  connectionId: string
  onClose: () => void
}

export default function LabelDialog({ connectionId, onClose }: LabelDialogProps) {
  const t = useText()
  const request = useRequest('MAIL_EXPERIENCE', connectionId)
  const [typed, setTyped] = useState('')
  const name = typed.trim()
  return (
    <FormDialog
      title={t('New label')}
      saveLabel={t('Create label')}
      canSave={!!name}
      request={request}
      save={() => request.send(saveMailLabel, { connectionId, name }, name)}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input maxLength={80} dir="auto" value={typed} onChange={event => setTyped(event.target.value)} />
      </FormField>
    </FormDialog>
  )
}
