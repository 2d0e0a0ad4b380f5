import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmAmount, CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { AccountingReference } from '#client/crm/market/commerce/AccountingReference.tsx'
import { openStoreBuyer } from '#client/crm/market/commerce/openCommerce.ts'
import { useStoreBuyer } from '#client/crm/market/commerce/useStoreBuyer.ts'
import { useText } from '#client/crm/market/copy.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface CommerceOrdersPanelProps {
  shop: RecordOf<'CrmCommerceConnection'>
  /** By which people turn to another shop. */
  choice: ReactNode
}

/** What a shop has told of its orders, the latest change first. */
export function CommerceOrdersPanel({ shop, choice }: CommerceOrdersPanelProps) {
  const t = useText()
  const mayConfigure = !!useCrmGate().access?.capabilities.configure
  const { id: connection_id, amountUnit } = shop
  const search = { query: { connection_id }, sort: '-updated_date', limit: 20 } as const
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmCommerceOrder', search)
  return (
    <section aria-label={t('Orders')} className="grid gap-sm">
      <header className="flex flex-wrap items-end gap-md">
        <div className="min-w-[240px] flex-1">
          <h2 className="type-h3">{t('Orders')}</h2>
          <p className="text-muted">{t('Store payment claims require native Accounting reconciliation.')}</p>
        </div>
        {choice}
        {mayConfigure && (
          <Button variant="outline" onClick={() => openStoreBuyer({ connection_id })}>
            {t('Associate an original store buyer')}
          </Button>
        )}
      </header>
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          {!records.length && <p className="text-muted">{t('No original order observations yet.')}</p>}
          <ul>
            {records.map(order => (
              <OrderRow key={order.id} order={order} unit={amountUnit} canEdit={mayConfigure} />
            ))}
          </ul>
          {hasMore && (
            <Button variant="ghost" className="justify-self-start" busy={isLoading} onClick={loadMore}>
              {t('More order observations')}
            </Button>
          )}
        </>
      )}
      <Link className="justify-self-start text-primary underline" to={createPageUrl('CRM', { section: 'bale' })}>
        {t('Open native Bale conversations')}
      </Link>
    </section>
  )
}

interface OrderRowProps {
  order: RecordOf<'CrmCommerceOrder'>
  unit: RecordOf<'CrmCommerceConnection'>['amountUnit']
  canEdit: boolean
}

function OrderRow({ order, unit, canEdit }: OrderRowProps) {
  const t = useText()
  const seesPayments = !!useCrmGate().access?.capabilities.accounting
  const { number, status, total, currency, changed_at, connection_id, buyer_id, payment_reference } = order
  return (
    <li className="market-row market-row--order">
      <span className="market-row-name">
        <bdi className="font-medium">{number}</bdi>
        {buyer_id ? (
          <Buyer connection_id={connection_id} buyer_id={buyer_id} canEdit={canEdit} />
        ) : (
          <span>{t('Ordered without an account')}</span>
        )}
      </span>
      <span className="text-muted">
        <bdi>{status}</bdi>
        {payment_reference && seesPayments && (
          <>
            {' '}
            <AccountingReference reference={payment_reference} />
          </>
        )}
      </span>
      <span className="text-muted">
        <CrmTime value={changed_at} />
      </span>
      <span className="market-row-end">
        <CrmAmount amount={total} currency={unit === 'MAJOR' ? currency : unit} />
      </span>
    </li>
  )
}

interface BuyerProps {
  connection_id: string
  buyer_id: string
  canEdit: boolean
}

/** Who has ordered, as far as a colleague has said so. */
function Buyer({ canEdit, ...buyer }: BuyerProps) {
  const t = useText()
  const known = useStoreBuyer(buyer.connection_id, buyer.buyer_id)
  const name = useCustomerName(known?.customer_id ?? '')
  const words = known === null ? t('Customer association needs review') : <bdi>{name || '…'}</bdi>
  return canEdit ? (
    <button type="button" className="hover:underline" onClick={() => openStoreBuyer(buyer)}>
      {words}
    </button>
  ) : (
    <span>{words}</span>
  )
}
