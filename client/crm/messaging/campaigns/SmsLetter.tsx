import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute } from '#client/core/text/clock.ts'
import type { LetterProps } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { smsSegments } from '#common/core/text/smsSegments.ts'
import { fillVariables, templateDirection } from '#common/crm/messaging/templates/messageTemplateVariables.ts'

/** The text as one of its readers gets it, and the number from which it comes. */
export function SmsLetter({ run, recipient }: LetterProps) {
  const t = useText()
  const { user } = useAuth()
  const personOf = usePersonOf()
  const workspace = useShellContext()?.workspace?.name
  const version = useRecords('CrmMessageTemplateVersion', { query: { id: run.template_version_id } }).records[0]
  const template = useRecords('CrmMessageTemplate', version ? { query: { id: version.definition_id } } : null)
    .records[0]
  const now = new Date(useMinute() * 60_000).toISOString()
  const { connection_id: panel_id, sender_line: senderLine, purpose } = run
  const ceilings = useRecords('SmsCeiling', {
    query: { panel_id, senderLine: senderLine ?? '', purpose, enabled: true },
  }).records.filter(({ startsAt, endsAt }) => startsAt <= now && now < endsAt)
  const reader = recipient?.contactOwner ?? recipient?.customerName
  const signer = run.signer_email ?? run.principal_email
  const sender = signer ? personOf(signer)?.full_name : user?.full_name
  const body = fillVariables(version?.body ?? '', {
    'customer.name': reader,
    'workspace.name': workspace,
    'agent.name': sender,
  })
  const { segments, encoding } = smsSegments(body)
  return (
    <>
      <div className="campaign-letter-head">
        <h2>{reader ? t('{0} reads', reader) : t('They read')}</h2>
        <span>
          {segments === 1 ? t('One part') : t('{0} parts', segments)} · <bdi dir="ltr">{encoding}</bdi>
        </span>
      </div>
      <p dir={templateDirection(version?.body) ?? 'auto'} className="campaign-letter">
        {body}
      </p>
      <dl className="campaign-facts">
        <div>
          <dt>{t('Text')}</dt>
          <dd>
            <bdi>{joinFacts([template?.name, version && t('Version {0}', version.version)])}</bdi>
          </dd>
        </div>
        <div>
          <dt>{t('Sender')}</dt>
          <dd>
            <bdi dir="ltr">{run.sender_line}</bdi>
          </dd>
        </div>
        {ceilings.map(({ id, ceiling, used }) => (
          <div key={id}>
            <dt>{t('Ceiling')}</dt>
            <dd>{t('{0} left of {1}', ceiling - used, ceiling)}</dd>
          </div>
        ))}
      </dl>
    </>
  )
}
