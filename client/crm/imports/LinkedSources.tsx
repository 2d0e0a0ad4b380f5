import { useRecords } from '#client/core/data/useRecords.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/imports/copy.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'

/** By what other systems know a customer, for whoever may import. */
export default function LinkedSources({ profiles }: CustomerSectionProps) {
  const t = useText()
  const { access } = useCrmGate()
  const query = { customer_id: profiles.map(({ id }) => id) }
  const { records } = useRecords(
    'CrmLinkedSource',
    access?.capabilities.import ? { query, sort: 'created_date' } : null,
  )
  if (!records.length) return null
  return (
    <RecordBlock title={t('Linked sources')}>
      <ul>
        {records.map(({ id, source, external_id }) => (
          <li key={id} className="flex min-h-row items-center gap-md">
            <bdi>{source}</bdi>
            <bdi className="text-muted">{external_id}</bdi>
          </li>
        ))}
      </ul>
    </RecordBlock>
  )
}
