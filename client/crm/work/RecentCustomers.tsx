import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { useText } from '#client/crm/work/copy.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'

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
  const latest = records.filter(
    ({ customer_id }, at) => records.findIndex(other => other.customer_id === customer_id) === at,
  )
  const customers = useCustomersOf(latest.slice(0, SHOWN))
  if (!customers.size) return null
  return (
    <section aria-labelledby="crm-work-customers">
      <header className="crm-work-head">
        <h2 id="crm-work-customers">{t('Recent customers')}</h2>
      </header>
      <ul>
        {latest.slice(0, SHOWN).map(({ customer_id, title, updated_date }) => {
          const customer = customers.get(customer_id)
          return (
            customer && (
              <li key={customer_id}>
                <Link
                  className="crm-work-customer"
                  to={createPageUrl('CRM', { section: 'phonebook', customer: customer_id })}
                >
                  <WorkspaceMark workspace={customer} />
                  <bdi>{customer.name}</bdi>
                  <time dateTime={updated_date}>{ageLabel(updated_date)}</time>
                  <small>
                    <bdi>{title}</bdi>
                  </small>
                </Link>
              </li>
            )
          )
        })}
      </ul>
    </section>
  )
}
