/*
 * Lists the unarchived service accounts of a customer by name, each row a link to the account in
 * its own section. useRecords brings the accounts 20 at a time, useCoverage works out from them
 * who is covered, and AccountRow shows both together. The block also leads to the editor for a new
 * account.
 */
import '#client/crm/operations/agreements/agreements.css'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { AccountRow } from '#client/crm/operations/agreements/AccountRow.tsx'
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { openServiceAccountEditor } from '#client/crm/operations/agreements/data.ts'
import { useCoverage } from '#client/crm/operations/agreements/useCoverage.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** What one customer has of the business, as far as the person may know. */
export default function AccountsOfCustomer({ customer, profiles }: CustomerSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  // The query takes the ids of all profiles handed in, so an account filed under another profile
  // of this customer is found too.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmServiceAccount', {
    query: { customer_id: profiles.map(({ id }) => id), archived_at: null },
    sort: 'name',
    limit: 20,
  })
  // All rows share this one object, so their coverage and their nearness to the end are measured
  // against the same `now`.
  const coverage = useCoverage(records)
  // The block waits only while there is nothing to show. When a further page loads, the rows stay
  // and just the button is busy. An archived customer keeps the list but gets no button for a new
  // account, and a new account starts with `customer.id`, not with the other profiles.
  return (
    <RecordBlock
      isWaiting={isLoading && !records.length}
      title={pickLanguageText(language, ...titleOfCrmSection('service-accounts'))}
      count={records.length}
      actions={
        !customer.archived_at && (
          <Button size="sm" variant="ghost" onClick={() => openServiceAccountEditor({ customer_id: customer.id })}>
            {t('New service account')}
          </Button>
        )
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {records.length > 0 && (
        <ul>
          {records.map(account => (
            <li key={account.id}>
              <Link
                className="service-account"
                to={createPageUrl('CRM', { section: 'service-accounts', record: account.id })}
              >
                <AccountRow account={account} coverage={coverage} />
              </Link>
            </li>
          ))}
        </ul>
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('More accounts')}
        </Button>
      )}
    </RecordBlock>
  )
}
