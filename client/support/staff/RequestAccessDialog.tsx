import { useState } from 'react'
import { announceCases } from '#client/support/data.ts'
import { useText } from '#client/support/staff/copy.ts'
import { requestSupportAccess } from '#client/support/staff/data.ts'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { type SupportScope, supportScopes } from '#common/support/codes.ts'

/** Asks a customer for access to their workspace: no more than the case needs. */
export function RequestAccessDialog({ caseId, onClose }: { caseId: string; onClose: () => void }) {
  const t = useText()
  const { label } = useCodeLabel()
  const [scopes, setScopes] = useState<SupportScope[]>(['tasks.read'])
  const [reason, setReason] = useState('')
  return (
    <FormDialog
      title={t('Ask for access')}
      description={t('The customer reads this, and allows it or not. They can end it at any time.')}
      saveLabel={t('Send request')}
      canSave={scopes.length > 0 && !!reason.trim()}
      save={async () => {
        await requestSupportAccess({ case_id: caseId, scopes, reason: reason.trim() })
        announceCases(caseId)
      }}
      onClose={onClose}
    >
      <fieldset className="grid gap-sm">
        <legend className="rd-label">{t('What you need to do')}</legend>
        {supportScopes.map(scope => (
          <Checkbox
            key={scope}
            checked={scopes.includes(scope)}
            onCheckedChange={isOn => setScopes(isOn ? [...scopes, scope] : scopes.filter(each => each !== scope))}
          >
            {label(scope)}
          </Checkbox>
        ))}
      </fieldset>
      <FormField label={t('Why you need it')}>
        <Textarea maxLength={1000} value={reason} onChange={({ target }) => setReason(target.value)} />
      </FormField>
    </FormDialog>
  )
}
