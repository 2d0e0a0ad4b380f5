import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'

/** Who else has a number or an address of this customer, and why somebody has kept both. */
export function SameContacts({ customer }: { customer: RecordOf<'CrmCustomer'> }) {
  const t = useText()
  const { id, contact_keys = [], duplicate_review } = customer
  const { records } = useRecords(
    'CrmCustomer',
    contact_keys.length ? { query: { contact_keys }, sort: 'name', limit: 20 } : null,
  )
  const others = records.filter(each => each.id !== id)
  if (!others.length) return null
  return (
    <RecordBlock title={t('Same phone number or email address')} count={others.length}>
      <ul>
        {others.map(({ id, kind, name }) => (
          <li key={id}>
            <Link to={createPageUrl('CRM', { section: sectionOfCustomer(kind), customer: id })}>
              <bdi>{name}</bdi>
            </Link>
          </li>
        ))}
      </ul>
      {duplicate_review && (
        <p className="text-muted">
          <bdi>{duplicate_review.reason}</bdi>
        </p>
      )}
    </RecordBlock>
  )
}
