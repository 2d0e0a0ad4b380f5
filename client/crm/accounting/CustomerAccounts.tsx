import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** The way to the customers whose account somebody wants to bind. */
export function CustomerAccounts() {
  const t = useText()
  const [typed, setTyped] = useState('')
  const text = useSettled(typed.trim(), 250) || undefined
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmCustomer', {
    query: { canonical_id: null, archived_at: null },
    sort: 'name',
    text,
    limit: 30,
  })
  return (
    <div className="grid gap-md">
      <p className="text-muted">
        {t('Open the customer, then choose the original profile to review its accounting account.')}
      </p>
      <div className="w-[260px] max-md:w-full">
        <RiridaSearchInput
          aria-label={t('Find an existing customer')}
          placeholder={t('Find an existing customer')}
          maxLength={120}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      </div>
      {!records.length &&
        (isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <p>{t('No accessible existing customers match.')}</p>
        ))}
      <ul>
        {records.map(({ id, name }) => (
          <li key={id}>
            <Link className="accounting-customer" to={createPageUrl('CRM', { section: 'phonebook', customer: id })}>
              <bdi>{name}</bdi>
            </Link>
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button className="justify-self-start" variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('More existing customers')}
        </Button>
      )}
    </div>
  )
}
