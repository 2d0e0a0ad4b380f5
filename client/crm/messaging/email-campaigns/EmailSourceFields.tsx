import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { SectionLink } from '#client/crm/foundation/shared/SectionLink.tsx'
import type { SourceFieldsProps } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useTemplateVersions } from '#client/crm/messaging/campaigns/useTemplateVersions.ts'
import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'

/** Which email a campaign sends, and from which mailbox. */
export function EmailSourceFields({ value, campaign, onChange }: SourceFieldsProps) {
  const t = useText()
  const purposeLabel = usePurposeLabel()
  const { purpose, template_version_id, connection_id } = value
  const chosen = template_version_id ? [template_version_id] : []
  const templates = useTemplateVersions('CrmEmailTemplate', { chosen, purpose })
  const { versions } = templates
  const mailboxes = useRecords('MailboxConnection', { sort: 'name', limit: 1000 })
  const unread = [templates, mailboxes].find(({ error }) => error)
  const split = campaign?.experiment ? campaign : undefined
  const isSplit = split?.purpose === purpose
  const now = useMinute() * 60_000
  const needed = purpose === 'MARKETING' ? 'MARKETING' : 'TRANSACTIONAL'
  const open = mailboxes.records.filter(
    ({ id, disconnectedAt, senderVerifiedUntil, allowedPurposes }) =>
      id === connection_id ||
      (!disconnectedAt && Date.parse(senderVerifiedUntil ?? '') > now && allowedPurposes?.includes(needed)),
  )
  return (
    <>
      <ErrorNotice error={unread?.error} onRetry={unread?.reload} />
      <ChoiceField
        label={t('Email purpose')}
        value={purpose}
        hint={split && !isSplit && t('With another purpose, one version is sent to all again.')}
        onChange={next =>
          onChange({
            purpose: next,
            template_version_id: next === split?.purpose ? split.template_version_id : '',
            connection_id: '',
          })
        }
        options={MESSAGE_PURPOSES.map(each => [each, purposeLabel(each)] as const)}
      />
      {isSplit ? (
        <p>
          {t('Two versions are sent. Choose them here:')}{' '}
          <SectionLink section="email-campaigns" campaign={split.id} tab="extra">
            {t('Brand and A/B experiment')}
          </SectionLink>
        </p>
      ) : (
        <ChoiceField
          label={t('Original email version')}
          hint={
            !templates.isLoading &&
            !templates.error &&
            !versions.length && (
              <>
                {t('Create an email template first.')} <SectionLink section="email-templates" />
              </>
            )
          }
          value={template_version_id}
          onChange={id => onChange({ template_version_id: id })}
          options={versions.map(({ id, label }) => [id, label] as const)}
          placeholder={t('Choose an email version')}
        />
      )}
      <ChoiceField
        label={t('Verified email sender')}
        hint={
          !mailboxes.isLoading &&
          !mailboxes.error &&
          !open.length && (
            <>
              {t(
                'In Mailboxes, connect one, verify its sender address, and allow this purpose in its settings. For a shared one, an admin does that.',
              )}{' '}
              <SectionLink section="mailboxes" />
            </>
          )
        }
        value={connection_id}
        onChange={id => onChange({ connection_id: id })}
        options={open.map(({ id, name, address }) => [id, `${name} · ${address}`] as const)}
        placeholder={t('Choose a sender')}
      />
    </>
  )
}
