import { useAuth } from '#client/core/session/useAuth.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { ChannelFields, commonFields } from '#client/crm/messaging/channels/ChannelFields.tsx'
import { useText } from '#client/crm/messaging/channels/copy.ts'
import { saveGateway } from '#client/crm/messaging/channels/data.ts'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type GatewayLimits, limitsOf, WEBSITE_GATEWAY_LIMITS } from '#common/crm/messaging/channels/gatewayLimits.ts'
import { readOrigin } from '#common/crm/messaging/channels/readOrigin.ts'

const EXAMPLE = 'https://shop.example.com'

interface WebsiteGatewayEditorProps {
  /** Missing for a new one. */
  gateway?: RecordOf<'CrmChannel'>
  onClose: () => void
}

/** Which website shows the chat, who answers there, and how much its visitors may send. */
export default function WebsiteGatewayEditor({ gateway, onClose }: WebsiteGatewayEditorProps) {
  const t = useText()
  const email = useAuth().user?.email ?? ''
  const definition = useDefinition(
    'CrmChannel',
    gateway,
    now => ({
      ...commonFields(now, email),
      origin: now?.origin ?? '',
      outward_label: now?.outward_label ?? '',
      limits: limitsOf(now?.limits),
    }),
    undefined,
    { subject: gateway?.id ?? 'WEBSITE' },
  )
  const { fields, replace, request, record } = definition
  const [isReviewed, setIsReviewed] = useReview(fields)
  const origin = readOrigin(fields.origin)
  const isWrong = !!fields.origin.trim() && !origin
  const isWhole = !!origin && !!fields.outward_label.trim() && !!fields.queue_id
  const labels: Record<keyof GatewayLimits, string> = {
    messagesPerMinute: t('Messages per visitor per minute'),
    newSessionsPerIpHour: t('New conversations per IP per hour'),
    sessionHours: t('Visitor session duration (hours)'),
    filesPerMessage: t('Files per message'),
    attachmentBytes: t('Maximum file size (KB)'),
    attachmentBytesPerSession: t('Upload allowance per visitor (KB)'),
    attachmentBytesPerDay: t('Daily gateway upload allowance (KB)'),
    retentionDays: t('History visibility (days)'),
  }
  const limits = Object.entries(labels).map(([name, label]) => {
    const limit = name as keyof GatewayLimits
    const rule: { least: number; most: number; isSize?: true } = WEBSITE_GATEWAY_LIMITS[limit]
    const unit = rule.isSize ? 1024 : 1
    return { limit, label, unit, least: rule.least / unit, most: rule.most / unit, value: fields.limits[limit] / unit }
  })

  return (
    <DefinitionDialog
      title={gateway ? t('Review existing gateway') : t('New website gateway')}
      nameLabel={t('Gateway name')}
      saveLabel={t('Save reviewed gateway')}
      isKeyGiven
      definition={definition}
      canSave={isWhole && isReviewed}
      save={input =>
        request.send(
          saveGateway,
          { ...fields, ...input, origin: fields.origin, outward_label: fields.outward_label.trim() },
          input.name,
        )
      }
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <FormField
        label={t('Exact HTTPS website origin')}
        hint={t('Only this website can show the chat.')}
        error={isWrong && t('Enter the address of the website, such as https://shop.example.com.')}
      >
        <Input
          dir="ltr"
          type="url"
          placeholder={EXAMPLE}
          maxLength={200}
          value={fields.origin}
          onChange={event => replace({ origin: event.target.value })}
        />
      </FormField>
      <FormField label={t('Customer-facing support name')} hint={t('Visitors read this, and never who answers them.')}>
        <Input
          dir="auto"
          maxLength={120}
          value={fields.outward_label}
          onChange={event => replace({ outward_label: event.target.value })}
        />
      </FormField>
      <ChannelFields
        saved={record?.owner_email ?? email}
        value={fields}
        onChange={replace}
        languageLabel={t('Visitor language')}
        enabledLabel={t('Enable visitor intake')}
      />
      <details>
        <summary className="cursor-pointer py-sm font-medium">{t('Reviewed visitor and upload limits')}</summary>
        <div className="grid gap-md py-sm md:grid-cols-2">
          {limits.map(({ limit, label, unit, least, most, value }) => (
            <FormField key={limit} label={label} hint={t('From {0} to {1}', least, most)}>
              <NumberFieldInput
                label={label}
                className="rd-field"
                value={value}
                commitOnBlur
                onChange={typed => {
                  const next = Math.min(most, Math.max(least, Math.round(typed ?? least)))
                  replace({ limits: { ...fields.limits, [limit]: next * unit } })
                }}
              />
            </FormField>
          ))}
        </div>
        <p className="type-caption text-muted">
          {t('Visibility expiry does not erase retained native originals or backups.')}
        </p>
      </details>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this website, outward support name, queue, visitor limits and my native intake permissions.')}
      </Checkbox>
    </DefinitionDialog>
  )
}
