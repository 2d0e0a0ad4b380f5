import '#client/crm/accounting/accounting.css'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { nameOfResource } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { getBalances, useFinancialGrants } from '#client/crm/accounting/data.ts'
import { InvoiceTable } from '#client/crm/accounting/InvoiceTable.tsx'
import { openAssociation, openBinding } from '#client/crm/accounting/shared/openAccounting.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { needsReview } from '#common/crm/accounting/records.ts'

/** What a customer owes, and the accounts that say so. For whoever reads no accounting system there is nothing here. */
export default function CustomerAccounting({ customer, profiles }: CustomerSectionProps) {
  const isThere = !!useCrmGate().access?.capabilities.accounting
  return isThere && <AccountsOfCustomer customer={customer} profiles={profiles} />
}

function AccountsOfCustomer({ customer, profiles }: Pick<CustomerSectionProps, 'customer' | 'profiles'>) {
  const t = useText()
  const mayDo = useFinancialGrants()
  const connections = useRecords('CrmAccountingConnection').records
  const {
    records: bindings,
    isLoading,
    error,
    reload,
  } = useRecords('CrmAccountingBinding', {
    query: { customer_id: profiles.map(({ id }) => id) },
    sort: 'created_date',
    limit: 100,
  })
  const current = bindings.filter(({ retired }) => !retired)
  const account_id = current.map(({ resource_id }) => resource_id)
  const invoices = useRecords(
    'CrmAccountingResource',
    account_id.length
      ? { query: { account_id, resourceType: 'INVOICE', is_open: true }, sort: 'dueOn', limit: 10 }
      : null,
  )
  const mayBind = connections.some(({ id, disconnected }) => !disconnected && mayDo(id, 'ASSOCIATE'))
  return (
    <RecordBlock
      isWaiting={
        (isLoading && !bindings.length) || (!!account_id.length && invoices.isLoading && !invoices.records.length)
      }
      title={t('Original accounting accounts')}
      count={current.length || t('No accessible original accounting account is associated.')}
      actions={
        <Button
          size="sm"
          variant="ghost"
          disabled={!mayBind}
          onClick={() => openBinding({ customer_id: customer.id, profiles })}
        >
          {t('Bind exact original accounting account')}
        </Button>
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {current.length > 0 && <Balances key={profiles.map(({ id }) => id).join()} customer_id={customer.id} />}
      {invoices.records.length > 0 && <InvoiceTable invoices={invoices.records} />}
      {invoices.hasMore && (
        <Button variant="ghost" size="sm" busy={invoices.isLoading} onClick={invoices.loadMore}>
          {t('More invoices')}
        </Button>
      )}
      {profiles.length > 1 && bindings.length > 0 && (
        <p className="text-muted">
          {t(
            'These associations belong to this original profile. A merged identity does not substitute another profile’s account.',
          )}
        </p>
      )}
      <ul className="accounting-accounts">
        {bindings.map(binding => (
          <AccountRow
            key={binding.id}
            binding={binding}
            connection={connections.find(({ id }) => id === binding.connection_id)}
            profile={profiles.length > 1 ? profiles.find(({ id }) => id === binding.customer_id)?.name : undefined}
            canManage={mayDo(binding.connection_id, 'ASSOCIATE')}
          />
        ))}
      </ul>
    </RecordBlock>
  )
}

/** What the customer owes in each currency. */
function Balances({ customer_id }: { customer_id: string }) {
  const t = useText()
  const today = useCrmToday()
  const { answer, isLoading, error, reload } = useAnswer(
    () => getBalances({ customer_id, today, __fresh: true }),
    ({ entity }) =>
      entity === 'CrmAccountingResource' || entity === 'CrmAccountingBinding' || entity === 'PaymentOrder',
    `${customer_id} ${today}`,
  )
  return (
    <>
      <ErrorNotice error={error} onRetry={reload} />
      {isLoading && !answer && <WaitingRows className="min-h-row" count={1} />}
      <dl className="accounting-balances" aria-label={t('Observed outstanding amount')}>
        {answer?.map(
          ({ currency, amountUnit, owed, paidOnline, credited, invoices, late, unknown, reviewRequired }) => (
            <div key={`${currency} ${amountUnit}`}>
              <dt>{t('Owes')}</dt>
              <dd>
                <AccountingAmount amount={owed} currency={currency} amountUnit={amountUnit} />
              </dd>
              {paidOnline && (
                <dd>
                  {t('Paid online, not booked yet')}:{' '}
                  <AccountingAmount amount={paidOnline} {...{ currency, amountUnit }} />
                </dd>
              )}
              {credited && (
                <dd>
                  {t('Credited, set against no invoice yet')}:{' '}
                  <AccountingAmount amount={credited} {...{ currency, amountUnit }} />
                </dd>
              )}
              <dd className="text-muted">
                {invoices
                  ? t('Open invoices: {0}', invoices)
                  : Number(owed)
                    ? t('As the account says. No open invoice is known.')
                    : t('Nothing is owed, according to accounting.')}
                {late > 0 && <span className="text-danger"> · {t('Overdue: {0}', late)}</span>}
                {unknown > 0 && <span> · {t('Without a known balance: {0}', unknown)}</span>}
                {reviewRequired && (
                  <span className="text-danger"> · {t('Original source changed; review required')}</span>
                )}
              </dd>
            </div>
          ),
        )}
      </dl>
      {answer?.length === 0 && !error && <p className="text-muted">{t('Nothing is owed, according to accounting.')}</p>}
    </>
  )
}

interface AccountRowProps {
  binding: RecordOf<'CrmAccountingBinding'>
  connection?: RecordOf<'CrmAccountingConnection'>
  /** Whose it is, where a customer has several profiles. */
  profile?: string
  canManage: boolean
}

function AccountRow({ binding, connection, profile, canManage }: AccountRowProps) {
  const t = useText()
  const { records } = useRecords('CrmAccountingResource', { query: { id: binding.resource_id }, limit: 1 })
  const account = records[0]
  if (!account || !connection) return null
  const { retired } = binding
  const reviewRequired = needsReview(binding, connection, account)
  return (
    <li>
      <div>
        <p>
          <Link to={createPageUrl('CRM', { section: 'accounting', record: account.id })}>
            <bdi>{account.label || nameOfResource(account)}</bdi>
          </Link>{' '}
          <span className="text-muted">
            <bdi>{connection.name}</bdi>
            {profile && (
              <>
                {' · '}
                <bdi>{profile}</bdi>
              </>
            )}
          </span>
        </p>
        <p className={reviewRequired && !retired ? 'text-danger' : 'text-muted'}>
          {retired
            ? t('Retired original association')
            : reviewRequired
              ? t('Original source changed; review required')
              : t('Reviewed original association')}
        </p>
      </div>
      {canManage && (
        <div className="flex flex-wrap gap-sm">
          {!retired && (
            <Button
              size="sm"
              variant={reviewRequired ? 'secondary' : 'ghost'}
              onClick={() => openBinding({ customer_id: binding.customer_id, binding })}
            >
              {t('Review unchanged original account')}
            </Button>
          )}
          <Button size="sm" variant="ghost" onClick={() => openAssociation({ of: { binding }, retired: !retired })}>
            {retired ? t('Review restore') : t('Review retirement')}
          </Button>
        </div>
      )}
    </li>
  )
}
