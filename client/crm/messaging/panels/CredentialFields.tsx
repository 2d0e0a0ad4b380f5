/*
 * Draws the inputs that a provider needs for its account and passes every change up to the parent,
 * which holds both provider and credentials. Which inputs appear, and in what order, comes from
 * the provider's entry in the shared table. The same fields serve a new account and a new key for
 * an existing one, told apart by the account name. The one thing kept here is whether the secret
 * is readable.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { credentialRules } from '#client/crm/messaging/panels/credentialRules.ts'
import { readPanelHelp } from '#client/crm/messaging/panels/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SMS_PROVIDER_IDS, SMS_PROVIDERS, type SmsCredentials, type SmsProviderId } from '#common/usage/smsPanels.ts'

interface CredentialFieldsProps {
  provider: SmsProviderId
  credentials: SmsCredentials
  /** Of one that is there already, and only gets a new key. */
  accountName?: string
  /**
   * Gets the whole set of credentials each time, not just the field that changed, together with
   * the provider they belong to.
   */
  onChange: (provider: SmsProviderId, credentials: SmsCredentials) => void
}

const readHelp = () => readPanelHelp({})

/** The fields for what opens an account at a provider. What is typed there lives only as long as they are open. */
export function CredentialFields({ provider, credentials, accountName, onChange }: CredentialFieldsProps) {
  const t = useText()
  const [isShown, setIsShown] = useState(false)
  const { answer: help } = useAnswer(readHelp)
  // The order of this list matters in two places: the last field is treated as the secret, and the
  // first one is locked when an account name is given. A provider whose secret stood elsewhere
  // would show it in plain text.
  const { fields } = SMS_PROVIDERS[provider]
  const secret = fields.at(-1)
  const labels: Record<keyof SmsCredentials, string> = {
    username: t('Panel username'),
    apiKey: t('Panel API key'),
    accountSid: 'Account SID',
    apiKeySid: 'API Key SID',
    apiKeySecret: t('API key secret'),
  }
  // Choosing another provider hands up empty credentials, so that a key typed for one is not
  // carried over to the next, and hides the secret again. With an account name the choice of
  // provider is left out altogether, as a new key cannot move an account elsewhere.
  return (
    <>
      {accountName === undefined && (
        <ChoiceField
          label={t('Provider')}
          value={provider}
          onChange={next => {
            onChange(next, {})
            setIsShown(false)
          }}
          options={SMS_PROVIDER_IDS.map(id => [id, SMS_PROVIDERS[id].name] as const)}
        />
      )}
      {fields.map((field, at) => {
        const isSecret = field === secret
        const value = credentials[field] ?? ''
        // An empty field is not marked, so a fresh form opens without errors. A field without a
        // pattern gives undefined here, which is not false, and so counts as right. Spaces around
        // a pasted value are ignored for this check, but the value itself goes up as typed.
        const isWrong = !!value && credentialRules[field].pattern?.test(value.trim()) === false
        return (
          <FormField
            key={field}
            label={labels[field]}
            error={
              isWrong ? t('{0}, followed by 32 characters (0–9, a–f)', field === 'accountSid' ? 'AC' : 'SK') : undefined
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
              readOnly={at === 0 && !!accountName}
              maxLength={credentialRules[field].most}
              value={value}
              onChange={event => onChange(provider, { ...credentials, [field]: event.target.value })}
            />
          </FormField>
        )
      })}
      {provider === 'FARAPAYAMAK' && help?.address && (
        <a className="self-start text-primary" href={help.address} target="_blank" rel="noopener noreferrer">
          {t('Farapayamak API help')}
        </a>
      )}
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
    </>
  )
}
