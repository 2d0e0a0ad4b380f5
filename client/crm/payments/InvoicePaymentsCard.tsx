/*
 * Lists payment orders, newest first, under a filter of three views, and opens the one that is
 * clicked in the `market` section. The merchant decides what the header offers: settings and a new
 * payment once there is one, connecting when it is missing. The rows come from one query and the
 * senders of form answers from a second, which is built from the `response_id`s of the first.
 * `toneOf` colours the state, and `PaidThing` settles which two texts name a row.
 */
import '#client/crm/payments/payments.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/payments/copy.ts'
import { openMerchant } from '#client/crm/payments/openPayments.ts'
import { openReservation } from '#client/crm/payments/shared/openReservation.ts'
import { useMerchant } from '#client/crm/payments/shared/useMerchant.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { SearchOf } from '#common/core/search.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { isUnconfirmed, paymentOrderStateLabels, paymentsInNeed } from '#common/crm/payments/paymentActions.ts'
import type { PaymentOrderState } from '#common/crm/payments/records.ts'

/**
 * Each view is a part of the search which is spread into the query below. ALL adds nothing, so it
 * reads orders in whatever state. `satisfies` checks the parts against PaymentOrder and still
 * keeps the three keys, from which `View` is made.
 */
const views = {
  ALL: {},
  OPEN: { where: paymentsInNeed },
  PAID: { query: { state: 'PAID' } },
} satisfies Record<string, SearchOf<'PaymentOrder'>>
type View = keyof typeof views

/**
 * The order of the tests matters. A paid order that is unwanted must be caught first: with PAID
 * and `isUnwanted` it gives 'warning', where the next line would give 'success'. A state that no
 * test names gives undefined, and React then leaves `data-tone` off the element.
 */
function toneOf(state: PaymentOrderState, isUnwanted: boolean) {
  if (isUnwanted) return 'warning'
  if (state === 'PAID') return 'success'
  if (isUnconfirmed(state) || state === 'VERIFY_UNKNOWN') return 'warning'
  return state === 'READY' || state === 'PENDING' ? 'wait' : undefined
}

/** What customers were asked to pay online, and what came of it. `chosen`: the one that lies open beside it. */
export function InvoicePaymentsCard({ chosen }: { chosen?: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const { decimal } = useCrmFormatters()
  const [view, setView] = useState<View>('ALL')
  // What is left in `merchants` holds the error and the reload of this read. They are kept apart
  // from those of the orders, so each failure gets its own notice and its own retry.
  const { merchant, isMissing, ...merchants } = useMerchant()
  // A change of `view` changes the search, and with it the rows. Nothing is filtered here on the
  // client.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('PaymentOrder', {
    ...views[view],
    sort: '-created_date',
  })
  // Keeps the ids that are there and drops null and undefined: 'a', null, 'b' becomes 'a', 'b'.
  // Two orders with the same answer leave the id in twice.
  const answered = records.flatMap(({ response_id }) => response_id ?? [])
  // Depends on the rows above, so names can come later than the list. Without a single
  // `response_id` it gets null instead of a search for an empty list of ids.
  const responses = useRecords(
    'FormResponse',
    answered.length ? { query: { id: answered }, projection: 'row' } : null,
    { isWhole: true },
  )
  /** Whose answers they are, for those who may read them. */
  function senderOf(response_id: string) {
    // Not finding the response is a normal case: it may still be loading, or the reader may not
    // see it. The row then says 'Form response', as it does when both the name and the excerpt are
    // empty.
    const response = responses.known.find(({ id }) => id === response_id)
    return joinFacts([response?.sender_name, response?.excerpt]) || t('Form response')
  }
  // With no merchant yet this passes undefined, and the dialog then insists on a merchant
  // identifier.
  const connect = () => openMerchant({ merchant })
  // True only in the ALL view, because no rows under OPEN or PAID does not mean that there are no
  // payments. There the filter must stay on screen, or nobody could get back to ALL. It is also
  // true while the first rows load, so it can't be read as "nothing there" on its own.
  const isEmpty = !records.length && view === 'ALL'
  // The body tests for loading and failure before it tests `isEmpty`; the other way round, 'No
  // payments yet' would show while the first rows are on their way. Once there are rows, an error
  // stands above them and they stay readable. With no rows in OPEN or PAID a short line is enough.
  return (
    <section className="payments" aria-label={t('Invoice payments')}>
      <header>
        <h2>{t('Invoice payments')}</h2>
        {merchant && (
          <>
            <RiridaIconButton label={t('Zarinpal merchant')} onClick={connect}>
              <RiridaSettings size={16} />
            </RiridaIconButton>
            <Button variant="secondary" size="sm" disabled={!merchant.enabled} onClick={() => openReservation({})}>
              <RiridaPlus size={16} aria-hidden />
              {t('Reserve payment')}
            </Button>
          </>
        )}
        {isMissing && (
          <Button variant="secondary" size="sm" onClick={connect}>
            {t('Connect Zarinpal')}
          </Button>
        )}
      </header>
      <ErrorNotice error={merchants.error} onRetry={merchants.reload} />
      {merchant?.last_error === 'REFUSED' ? (
        <Notice tone="danger" action={<Button onClick={connect}>{t('Zarinpal merchant')}</Button>}>
          {t('The payment gateway does not let us in any more. Enter the merchant again.')}
        </Notice>
      ) : (
        merchant &&
        !merchant.enabled && <Notice>{t('Payments are off: customers read so where they would pay.')}</Notice>
      )}
      {!isEmpty && (
        <SegmentedControl<View>
          size="sm"
          ariaLabel={t('State')}
          value={view}
          onValueChange={setView}
          options={[
            { value: 'ALL', label: t('All') },
            { value: 'OPEN', label: t('Need you') },
            { value: 'PAID', label: t('Paid') },
          ]}
        />
      )}
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : isEmpty ? (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('No payments yet')}
          description={t('What customers pay online stands here: for invoices, and with the answers of forms.')}
        />
      ) : records.length ? (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          <div className="payment-row payment-head" aria-hidden>
            <span>{t('For what')}</span>
            <span>{t('State')}</span>
            <span>{t('Last change')}</span>
            <span>{t('Amount, IRR')}</span>
          </div>
          <ul>
            {records.map(({ id, label, state, state_at, amount, response_id, customer_id, ...order }) => {
              // The mark counts only while the order is PAID. Once it moves on, for instance to
              // REFUND_UNKNOWN, the row shows the label and tone of that state again, even if
              // `is_unwanted` is still set.
              const isUnwanted = state === 'PAID' && !!order.is_unwanted
              return (
                <li key={id}>
                  <button
                    type="button"
                    className="payment-row"
                    aria-current={id === chosen || undefined}
                    onClick={() => open({ section: 'market', record: id })}
                  >
                    <PaidThing
                      label={label}
                      customer_id={customer_id}
                      detail={response_id ? senderOf(response_id) : ''}
                    />
                    <span data-tone={toneOf(state, isUnwanted)}>
                      <span className="sr-only">{t('State')}: </span>
                      {isUnwanted
                        ? t('Paid, but rejected')
                        : pickLanguageText(language, ...paymentOrderStateLabels[state])}
                    </span>
                    <span>
                      <span className="sr-only">{t('Last change')}: </span>
                      <CrmTime value={state_at} />
                    </span>
                    <b>
                      <span className="sr-only">{t('Amount, IRR')}: </span>
                      <bdi dir="ltr">{decimal(amount)}</bdi>
                    </b>
                  </button>
                </li>
              )
            })}
          </ul>
          {hasMore && (
            <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
              {t('More payments')}
            </Button>
          )}
        </>
      ) : (
        <p className="text-muted">{t('None of these')}</p>
      )}
    </section>
  )
}

/**
 * `label` is the fallback title, and `detail` is shown only when no customer name is found. An
 * empty `detail` leaves the second line out.
 */
interface PaidThingProps {
  label: string
  customer_id?: string | null
  detail: string
}

/** Whose invoice it is, or what the form is called. */
function PaidThing({ label, customer_id, detail }: PaidThingProps) {
  // A hook has to run on every render, so an order without a customer asks with an empty id
  // instead of skipping the call.
  const customer = useCustomerName(customer_id ?? '')
  // Keeps the label from standing twice. With a customer the name is on top and the label below;
  // without one the label is on top and `detail` below. An order with both a customer name and a
  // form answer therefore doesn't show who sent the answer.
  const below = customer ? label : detail
  return (
    <span>
      <bdi>{customer || label}</bdi>
      {below && (
        <small>
          <bdi>{below}</bdi>
        </small>
      )}
    </span>
  )
}
