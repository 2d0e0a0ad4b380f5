import { useRecords } from '#client/core/data/useRecords.ts'
import { SectionLink } from '#client/crm/foundation/shared/SectionLink.tsx'
import type { SourceFieldsProps } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { useTemplateVersions } from '#client/crm/messaging/campaigns/useTemplateVersions.ts'
import { useReceivingLines } from '#client/crm/messaging/shared/useReceivingLines.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { isAboutRecord } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

/** Which text a campaign sends, and from which number. */
export function SmsSourceFields({ value, onChange }: SourceFieldsProps) {
  const t = useText()
  const purposeLabel = usePurposeLabel()
  const { purpose, template_version_id, connection_id, sender_line } = value
  const chosen = template_version_id ? [template_version_id] : []
  const templates = useTemplateVersions('CrmMessageTemplate', { chosen, purpose })
  const connected = useRecords('SmsPanel', { query: { enabled: true }, sort: 'name' })
  const receiving = useReceivingLines()
  const unread = [templates, connected, receiving].find(({ error }) => error)
  const [versions, panels] = [templates.versions, connected.records]
  const panel = panels.find(({ id }) => id === connection_id)
  const lines = (panel?.allowedSenderLines ?? []).filter(line =>
    receiving.mayLeaveFrom({ channel_id: connection_id, line }, purpose),
  )
  const fitting = versions.filter(({ body }) => !isAboutRecord(body))
  return (
    <>
      <ErrorNotice error={unread?.error} onRetry={unread?.reload} />
      <ChoiceField
        label={t('Message purpose')}
        value={purpose}
        onChange={next => onChange({ purpose: next, template_version_id: '', sender_line: null })}
        options={MESSAGE_PURPOSES.map(each => [each, purposeLabel(each)] as const)}
      />
      <ChoiceField
        label={t('Shared template version')}
        hint={
          !templates.isLoading &&
          !templates.error &&
          !fitting.length && (
            <>
              {t('There is no template for this purpose. Write one under “SMS templates”.')}{' '}
              <SectionLink section="templates" />
            </>
          )
        }
        value={template_version_id}
        onChange={id => onChange({ template_version_id: id })}
        options={fitting.map(({ id, label }) => [id, label] as const)}
        placeholder={t('Choose a compatible template')}
      />
      <ChoiceField
        label={t('SMS panel')}
        hint={
          !connected.isLoading &&
          !connected.error &&
          !panels.length && (
            <>
              {t('Connect an SMS panel first.')} <SectionLink section="panels" />
            </>
          )
        }
        value={connection_id}
        onChange={id => onChange({ connection_id: id, sender_line: null })}
        options={panels.map(({ id, name, provider }) => {
          const service = SMS_PROVIDERS[provider].name
          return [id, name === service ? name : `${name} · ${service}`] as const
        })}
        placeholder={t('Choose a verified panel')}
      />
      <ChoiceField
        label={t('Verified sender line')}
        value={sender_line ?? ''}
        onChange={line => onChange({ sender_line: line })}
        options={lines.map(line => [line, `\u2066${line}\u2069`] as const)}
        placeholder={t('Choose a sender')}
      />
      {panel && !lines.length && !receiving.isLoading && !receiving.error && (
        <Notice action={<SectionLink section="panels" />}>
          {t(
            'Marketing requires a sender with a qualified incoming opt-out connection. Configure it in the connected panel.',
          )}
        </Notice>
      )}
      <div className="type-caption text-muted">
        {t(
          'Use the existing Segments, Templates and Panels modules to manage these sources. Campaigns never create contacts or consent.',
        )}
        <div className="mt-xs flex flex-wrap gap-md">
          <SectionLink section="segments" />
          <SectionLink section="templates" />
          <SectionLink section="panels" />
        </div>
      </div>
    </>
  )
}
