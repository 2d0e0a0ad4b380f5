/*
 * Lists the leads that came through the given customer profiles, each with its status and a link
 * to its CRM page. Two searches gather lead ids from the two kinds of referral, and a third reads
 * the leads themselves. What is drawn comes from that third read alone, so an id without a
 * readable lead leaves no trace.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/market/copy.ts'
import { LinkRow } from '#client/ui/table/LinkRow.tsx'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** The newest leads that a customer has brought, as far as the person may read them. `customer_id`: all profiles. */
export function ReferredLeads({ customer_id }: { customer_id: string[] }) {
  const t = useText()
  const { language } = useLanguage()
  const search = { query: { customer_id }, sort: '-created_date', limit: 50 } as const
  const { records: noted } = useRecords('CrmReferral', search)
  const { records: proposed } = useRecords('PortalReferral', search)
  // The two kinds name the lead differently, as `lead_id` and `record_id`. A lead found in both
  // stands here twice, which does no harm in a filter.
  const id = [...noted.map(({ lead_id }) => lead_id), ...proposed.map(({ record_id }) => record_id)]
  const { records: leads } = useRecords('CrmRecord', id.length ? { query: { id }, sort: '-created_date' } : null)
  // Without leads the heading goes too.
  if (!leads.length) return null
  return (
    <section aria-label={t('Referred leads')}>
      <h3 className="font-medium">{t('Referred leads')}</h3>
      <ul>
        {leads.map(lead => (
          <LinkRow
            key={lead.id}
            to={createPageUrl('CRM', { section: 'leads', record: lead.id })}
            title={lead.title}
            className="market-referral"
          >
            <bdi>{recordStatusLabel(lead.status, language)}</bdi>
          </LinkRow>
        ))}
      </ul>
    </section>
  )
}
