import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { configureProvider, connectProvider, providerProfiles } from '#client/crm/accounting/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface OdooProviderDialogProps {
  connection?: RecordOf<'CrmAccountingConnection'>
  onClose: () => void
}

/** Connects a company at Odoo, or gives its connection new credentials. */
export default function OdooProviderDialog({ connection, onClose }: OdooProviderDialogProps) {
  const t = useText()
  const { answer: profiles, error, reload } = useAnswer(() => providerProfiles({ __fresh: true }))
  const [fields, setFields] = useState({
    profileId: '',
    name: '',
    login: '',
    apiKey: '',
    enabled: !!connection?.makesInvoices,
  })
  const replace = (change: Partial<typeof fields>) => setFields({ ...fields, ...change })
  const { name, login, apiKey, enabled } = fields
  const profileId = fields.profileId || (profiles?.[0]?.id ?? '')
  const request = useRequest('ACCOUNTING')
  const save = () =>
    connection
      ? request.send(configureProvider, { connection_id: connection.id, login, apiKey, enabled }, connection.name)
      : request.send(connectProvider, { ...fields, profileId }, name)
  const isNowhere = !connection && profiles?.length === 0
  return (
    <FormDialog
      title={t('Connect Odoo invoicing')}
      description={t(
        'Select an approved server profile. A successful check enables reviewed draft invoices for this legal company.',
      )}
      saveLabel={t('Verify and save connection')}
      canSave={!!login.trim() && !!apiKey && (!!connection || (!!profileId && !!name.trim()))}
      request={request}
      save={save}
      onClose={onClose}
    >
      <ErrorNotice error={error} onRetry={reload} />
      {isNowhere ? (
        <Notice>
          {t(
            'No permitted Odoo profile is configured for this workspace. Add the company profile in the backend runtime configuration.',
          )}
        </Notice>
      ) : (
        <>
          {!connection && (
            <>
              <ChoiceField
                label={t('Approved legal company')}
                value={profileId}
                onChange={next => replace({ profileId: next })}
                options={(profiles ?? []).map(({ id, name }) => [id, name] as const)}
              />
              <FormField label={t('Connection name')}>
                <Input
                  dir="auto"
                  maxLength={160}
                  value={name}
                  onChange={event => replace({ name: event.target.value })}
                />
              </FormField>
            </>
          )}
          <FormField label={t('Odoo login')}>
            <Input
              dir="ltr"
              maxLength={320}
              autoComplete="off"
              autoCapitalize="none"
              spellCheck={false}
              value={login}
              onChange={event => replace({ login: event.target.value })}
            />
          </FormField>
          <FormField label={t('Odoo API key')}>
            <Input
              dir="ltr"
              type="password"
              maxLength={2048}
              autoComplete="new-password"
              value={apiKey}
              onChange={event => replace({ apiKey: event.target.value })}
            />
          </FormField>
          <Checkbox checked={enabled} onCheckedChange={isOn => replace({ enabled: isOn })}>
            {t('Enable reviewed draft invoice creation for this company')}
          </Checkbox>
          {connection && (
            <p className="text-muted">
              {t(
                'Replacing credentials invalidates the prior source generation. Existing customer bindings must be reviewed again.',
              )}
            </p>
          )}
          <p className="text-muted">
            {t('Ririda has not been tried with a real company at Odoo yet: begin with one draft.')}
          </p>
        </>
      )}
    </FormDialog>
  )
}
