import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { LetterProps } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { fillVariables, templateDirection } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { MOST_CAMPAIGN_MAILS_A_DAY } from '#common/email/hosting/records.ts'

/** The email as one of its readers gets it, and the mailbox from which it comes. */
export function EmailLetter({ run, recipient }: LetterProps) {
  const t = useText()
  const { user } = useAuth()
  const personOf = usePersonOf()
  const workspace = useShellContext()?.workspace?.name
  const { experiment, brand, template_version_id, connection_id } = run
  const signer = run.signer_email ?? run.principal_email
  const isSecond = recipient?.variant === 'B'
  const id = experiment ? experiment[isSecond ? 'variantB' : 'variantA'] : template_version_id
  const [version] = useRecords('CrmEmailTemplateVersion', { query: { id } }).records
  const [mailbox] = useRecords('MailboxConnection', { query: { id: connection_id } }).records
  const isPlanned = run.controlState === 'REVIEW' && mailbox?.provider === 'HOSTED'
  const days = isPlanned ? Math.ceil((run.counts.QUEUED ?? 0) / MOST_CAMPAIGN_MAILS_A_DAY) : 0
  const reader = recipient?.contactOwner ?? recipient?.customerName
  const write = (text = '') =>
    fillVariables(text, {
      'customer.name': reader,
      'workspace.name': workspace,
      'agent.name': signer ? personOf(signer)?.full_name : user?.full_name,
    })
  const ending = [brand?.signature, brand?.name, brand?.website].filter(Boolean).join('\n')
  return (
    <>
      <div className="campaign-letter-head">
        <h2>{reader ? t('{0} reads', reader) : t('They read')}</h2>
        {experiment && <b className="campaign-variant">{isSecond ? 'B' : 'A'}</b>}
      </div>
      <div className="campaign-letter grid gap-md">
        <p dir={templateDirection(version?.subject) ?? 'auto'}>
          <b>{write(version?.subject)}</b>
        </p>
        <p dir={templateDirection(version?.body) ?? 'auto'}>{write(version?.body)}</p>
        {ending && <p dir="auto">{ending}</p>}
        {run.purpose === 'MARKETING' && <p className="text-muted">{t('A link to unsubscribe')}</p>}
      </div>
      <dl className="campaign-facts">
        <div>
          <dt>{t('Sender')}</dt>
          <dd>
            <bdi dir="ltr">{mailbox?.address}</bdi>
          </dd>
        </div>
      </dl>
      {days > 1 && (
        <p className="type-caption text-muted">
          {t('This mailbox writes to {0} customers a day, so it takes {1} days.', MOST_CAMPAIGN_MAILS_A_DAY, days)}
        </p>
      )}
    </>
  )
}
