import { useText } from '#client/email/domains/copy.ts'
import { DnsRecordObservation } from '#client/email/domains/DnsRecordObservation.tsx'
import type { DnsSetupRecord } from '#common/email/domains/dnsSetup.ts'

interface HostedDnsSetupProps {
  domainName: string
  records: DnsSetupRecord[]
  /** Its mail comes here. */
  hasTarget: boolean
}

/** All that the owner of a domain puts into its DNS. */
export function HostedDnsSetup({ domainName, records, hasTarget }: HostedDnsSetupProps) {
  const t = useText()
  const [own, others] = hasTarget ? [records, []] : [records.slice(0, 1), records.slice(1)]
  const draw = (record: DnsSetupRecord) => (
    <DnsRecordObservation key={record.purpose} record={record} position={records.indexOf(record) + 1} />
  )
  return (
    <section aria-label={t('Domain DNS setup')} className="dns-setup">
      <h3>{t('Connect your domain')}</h3>
      <p>
        {t('Open your domain’s DNS settings and use these records. Keep the ownership TXT record in place.')}{' '}
        {t(
          'Some DNS services add {0} to each name by themselves: leave it out there, and enter @ where nothing is left.',
          domainName,
        )}
      </p>
      {hasTarget && (
        <p>
          {t(
            'For an existing email service, finish mailbox migration before switching MX. Keep one SPF record; have your DNS administrator review the complete sending policy before replacing it.',
          )}
        </p>
      )}
      <ol>{own.map(draw)}</ol>
      {!hasTarget && (
        <details>
          <summary>{t('What the DNS says about mail')}</summary>
          <p>{t('The mail-service DNS target has not been configured.')}</p>
          <ol>{others.map(draw)}</ol>
        </details>
      )}
    </section>
  )
}
