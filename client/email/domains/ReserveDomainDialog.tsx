import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/email/domains/copy.ts'
import { reserveDomain } from '#client/email/domains/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

export function ReserveDomainDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const request = useRequest('HOSTED_DOMAIN')
  const [name, setName] = useState('')

  return (
    <FormDialog
      title={t('Add a domain')}
      description={t(
        'It is kept for your workspace for seven days. Until then, prove in its DNS settings that it is yours.',
      )}
      saveLabel={t('Reserve domain')}
      canSave={!!name.trim()}
      request={request}
      save={() => request.send(reserveDomain, { name }, name)}
      onClose={onClose}
    >
      <FormField label={t('Domain')} hint={t('Such as example.com')}>
        <Input
          dir="ltr"
          inputMode="url"
          autoCapitalize="none"
          autoComplete="off"
          spellCheck={false}
          maxLength={300}
          value={name}
          onChange={({ target }) => setName(target.value)}
        />
      </FormField>
    </FormDialog>
  )
}
