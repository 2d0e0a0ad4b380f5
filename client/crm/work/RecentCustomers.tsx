import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { useText } from '#client/crm/work/copy.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { canonicalIdOf } from '#common/crm/customers/records.ts'

const SHOWN = 4

/** For whom the person has done something last. */
export function RecentCustomers() {
  const t = useText()
  const { user } = useAuth()
  const ageLabel = useAgeLabel()
  const { records } = useRecords(
    'CrmRecord',
    user && { query: { owner_email: user.email }, sort: '-updated_date', projection: 'row', limit: 30 },
  )
  const customers = useCustomersOf(records)
  const latest = new Map<string, (typeof records)[number]>()
  for (const record of records) {
    const customer = customers.get(record.customer_id)
    if (customer && !latest.has(canonicalIdOf(customer))) latest.set(canonicalIdOf(customer), record)
  }
  if (!customers.size) return null
  return (
    <section aria-labelledby="crm-work-customers">
      <header className="crm-work-head">
        <h2 id="crm-work-customers">{t('Recent customers')}</h2>
      </header>
      <ul>
        {[...latest].slice(0, SHOWN).map(([id, { customer_id, title, updated_date }]) => {
          const { name } = customers.get(customer_id)!
          return (
            <li key={id}>
              <Link className="crm-work-customer" to={createPageUrl('CRM', { section: 'phonebook', customer: id })}>
                <WorkspaceMark workspace={{ id, name }} />
                <bdi>{name}</bdi>
                <time dateTime={updated_date}>{ageLabel(updated_date)}</time>
                <small>
                  <bdi>{title}</bdi>
                </small>
              </Link>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
