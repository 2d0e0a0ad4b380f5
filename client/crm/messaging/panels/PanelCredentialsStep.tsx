import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { connectPanel } from '#client/crm/messaging/panels/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { SMS_PROVIDER_IDS, SMS_PROVIDERS, type SmsCredentials, type SmsProviderId } from '#common/usage/smsPanels.ts'

type Panel = RecordOf<'SmsPanel'>

interface PanelCredentialsStepProps {
  /** Missing for a new one. */
  panel?: Panel
  onClose: () => void
  onSaved: (panel: Panel) => void
}

const rules: Record<keyof SmsCredentials, { most: number; pattern?: RegExp }> = {
  username: { most: 200 },
  apiKey: { most: 1000 },
  accountSid: { most: 34, pattern: /^AC[\da-f]{32}$/i },
  apiKeySid: { most: 34, pattern: /^SK[\da-f]{32}$/i },
  apiKeySecret: { most: 256 },
}

/** Asks for what opens an account. It lives only as long as this is open. */
export function PanelCredentialsStep({ panel, onClose, onSaved }: PanelCredentialsStepProps) {
  const t = useText()
  const [provider, setProvider] = useState<SmsProviderId>(panel?.provider ?? 'FARAPAYAMAK')
  const { fields, name: providerName } = SMS_PROVIDERS[provider]
  const known = panel?.accountName ? { [fields[0]]: panel.accountName } : {}
  const [credentials, setCredentials] = useState<SmsCredentials>(known)
  const [name, setName] = useState(panel?.name ?? '')
  const [isShown, setIsShown] = useState(false)
  const request = useRequest('CRM_CONFIGURATION', panel?.id ?? 'SmsPanel')
  const secret = fields.at(-1)
  const labels: Record<keyof SmsCredentials, string> = {
    username: t('Panel username'),
    apiKey: t('Panel API key'),
    accountSid: 'Account SID',
    apiKeySid: 'API Key SID',
    apiKeySecret: t('API key secret'),
  }
  const isWhole = fields.every(field => {
    const value = credentials[field]?.trim() ?? ''
    return !!value && (rules[field].pattern?.test(value) ?? true)
  })
  return (
    <FormDialog
      title={panel ? t('Replace credentials') : t('Connect panel')}
      description={t('Your key is encrypted for this workspace. This check sends no SMS.')}
      saveLabel={t('Connect and check')}
      closeLabel={t('Close and clear credentials')}
      canSave={isWhole}
      request={request}
      save={async () => {
        const about = panel && { id: panel.id, revision: panel.record_revision }
        onSaved(await request.send(connectPanel, { ...about, provider, name, credentials }, name || providerName))
        return false
      }}
      onClose={onClose}
    >
      {!panel && (
        <ChoiceField
          label={t('Provider')}
          value={provider}
          onChange={next => {
            setProvider(next)
            setCredentials({})
            setIsShown(false)
          }}
          options={SMS_PROVIDER_IDS.map(id => [id, SMS_PROVIDERS[id].name] as const)}
        />
      )}
      {fields.map(field => {
        const isSecret = field === secret
        const value = credentials[field] ?? ''
        const isWrong = !!value && rules[field].pattern?.test(value.trim()) === false
        return (
          <FormField
            key={field}
            label={labels[field]}
            error={
              isWrong ? t('{0} and 32 digits or letters up to F', field === 'accountSid' ? 'AC' : 'SK') : undefined
            }
            hint={
              isSecret &&
              (provider === 'TWILIO'
                ? t('Use an API key with access to account phone numbers and message creation/lookup.')
                : t('Use your Farapayamak web-service API key. We will check the account and find its sender lines.'))
            }
          >
            <Input
              dir="ltr"
              type={isSecret && !isShown ? 'password' : 'text'}
              autoComplete={isSecret ? 'new-password' : 'off'}
              autoCapitalize="none"
              spellCheck={false}
              readOnly={field in known}
              maxLength={rules[field].most}
              value={value}
              onChange={event => setCredentials({ ...credentials, [field]: event.target.value })}
            />
          </FormField>
        )
      })}
      <Button
        type="button"
        variant="ghost"
        size="sm"
        className="self-start"
        aria-pressed={isShown}
        onClick={() => setIsShown(!isShown)}
      >
        {isShown ? t('Hide key') : t('Show key')}
      </Button>
      <FormField label={t('Panel name (optional)')}>
        <Input
          dir="auto"
          maxLength={160}
          placeholder={providerName}
          value={name}
          onChange={event => setName(event.target.value)}
        />
      </FormField>
    </FormDialog>
  )
}
