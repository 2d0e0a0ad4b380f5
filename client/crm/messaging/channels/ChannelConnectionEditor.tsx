import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { ChannelFields, commonFields } from '#client/crm/messaging/channels/ChannelFields.tsx'
import { useText } from '#client/crm/messaging/channels/copy.ts'
import { saveChannel } from '#client/crm/messaging/channels/data.ts'
import { WebhookAddress } from '#client/crm/messaging/channels/WebhookAddress.tsx'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { ChannelCredentials } from '#common/crm/messaging/channels/functions.ts'
import type { ChannelKind } from '#common/crm/messaging/channels/records.ts'
import { channelNames } from '#common/crm/messaging/conversations/channels.ts'

interface ChannelConnectionEditorProps {
  kind: ChannelKind
  /** Missing for a new one. */
  connection?: RecordOf<'CrmChannel'>
  onClose: () => void
}

const DAYS = { first: 90, most: 365 }
const noCredentials: Required<ChannelCredentials> = { token: '', appSecret: '', verifyToken: '', apiKey: '' }

/** Connects an account to which customers write. What opens it is never shown again. */
export default function ChannelConnectionEditor({ kind, connection, onClose }: ChannelConnectionEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const email = useAuth().user?.email ?? ''
  const definition = useDefinition(
    'CrmChannel',
    connection,
    now => ({
      ...commonFields(now, email),
      enabled: now?.enabled ?? true, // whoever connects one wants to hear from it
      account_id: now?.account_id ?? '',
      options: now?.options ?? (kind === 'WHATSAPP' ? { apiVersion: 'v23.0' } : {}),
      visibility_days: now?.visibility_days ?? DAYS.first,
      credentials: noCredentials,
    }),
    undefined,
    { subject: connection?.id ?? kind },
  )
  const { fields, replace, request, record } = definition
  const { options, credentials, visibility_days, account_id } = fields
  const channelName = pickLanguageText(language, ...channelNames[kind])
  const needed: (keyof ChannelCredentials)[] = kind === 'WHATSAPP' ? ['token', 'appSecret', 'verifyToken'] : ['token']
  const isDeliveryNew = !!options.businessDelivery && !connection?.options?.businessDelivery
  const isWhole =
    /^\d+$/.test(account_id.trim()) &&
    !!fields.queue_id &&
    (!!connection || needed.every(each => credentials[each].trim())) &&
    (!isDeliveryNew || !!credentials.apiKey.trim())

  const optionField = (label: string, option: 'wabaId' | 'apiVersion' | 'businessId', hint?: string) => (
    <FormField label={label} hint={hint}>
      <Input
        dir="ltr"
        maxLength={200}
        value={options[option] ?? ''}
        onChange={({ target: { value } }) => replace({ options: { ...options, [option]: value.trim() || undefined } })}
      />
    </FormField>
  )
  const secretField = (label: string, secret: keyof ChannelCredentials, hint?: string, isKept = !!connection) => (
    <FormField label={label} hint={isKept ? t('Leave it empty to keep the present one.') : hint}>
      <Input
        dir="ltr"
        type="password"
        autoComplete="new-password"
        maxLength={2000}
        value={credentials[secret]}
        onChange={event => replace({ credentials: { ...credentials, [secret]: event.target.value } })}
      />
    </FormField>
  )

  return (
    <DefinitionDialog
      title={connection ? t('Edit connection') : `${t('New connection')} · ${channelName}`}
      nameLabel={t('Connection name')}
      isKeyGiven
      definition={definition}
      canSave={isWhole}
      save={input =>
        request.send(
          saveChannel,
          { ...fields, ...input, channel: kind, account_id: account_id.trim(), credentials },
          input.name,
        )
      }
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <FormField
        label={kind === 'WHATSAPP' ? t('Phone number ID') : t('Bot ID')}
        hint={kind === 'WHATSAPP' ? undefined : t('The number before the colon in its token.')}
      >
        <Input
          dir="ltr"
          inputMode="numeric"
          maxLength={40}
          value={account_id}
          onChange={event => replace({ account_id: event.target.value })}
        />
      </FormField>
      {kind === 'WHATSAPP' ? (
        <>
          {optionField(t('WhatsApp Business Account ID'), 'wabaId')}
          {optionField(t('Provider API version'), 'apiVersion')}
          {secretField(t('Access token'), 'token')}
          {secretField(t('App secret'), 'appSecret', t('With it WhatsApp signs what it tells us.'))}
          {secretField(t('Verify token'), 'verifyToken', t('A word of your own, which you also enter there.'))}
          {connection && <WebhookAddress connection={connection.id} />}
        </>
      ) : (
        secretField(t('Bot token'), 'token')
      )}
      {kind === 'TELEGRAM' &&
        optionField(t('Business connection ID'), 'businessId', t('Only if the bot answers for a business account.'))}
      {kind === 'BALE' && (
        <>
          <Checkbox
            checked={!!options.businessDelivery}
            onCheckedChange={businessDelivery => replace({ options: { ...options, businessDelivery } })}
          >
            {t('Business delivery')}
          </Checkbox>
          {options.businessDelivery && secretField(t('Business API key'), 'apiKey', undefined, !isDeliveryNew)}
        </>
      )}
      <ChannelFields
        saved={record?.owner_email ?? email}
        value={fields}
        onChange={replace}
        enabledLabel={t('Receive and send messages')}
      />
      <FormField label={t('History visibility (days)')}>
        <NumberFieldInput
          label={t('History visibility (days)')}
          className="rd-field"
          value={visibility_days}
          commitOnBlur
          onChange={days => replace({ visibility_days: Math.min(DAYS.most, Math.max(1, Math.round(days ?? 1))) })}
        />
      </FormField>
    </DefinitionDialog>
  )
}
