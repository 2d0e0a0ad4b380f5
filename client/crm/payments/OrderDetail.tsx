/*
 * Shows one payment order beside the list: its sum, the way it has gone so far, what the gateway
 * said, its payment link and the steps open to it. `OrderDetail` draws what the order record
 * already holds. `CheckoutLink` asks the server for the address, and `Steps` sends an action with
 * the revision on screen, after a question when money would go back. The parts share no state but
 * the `order` they are given, so a step shows its result once a newer record comes in.
 */
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmAmount, CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/payments/copy.ts'
import { readCheckoutUrl, stepPayment } from '#client/crm/payments/data.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { useAsideKeys } from '#client/ui/kit/useAsideKeys.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import {
  isPayable,
  isUnconfirmed,
  type PaymentAction,
  paymentActionsOf,
  paymentOrderStateLabels,
} from '#common/crm/payments/paymentActions.ts'

interface OrderDetailProps {
  order: RecordOf<'PaymentOrder'>
  onClose: () => void
}

/** How one payment stands, and what can be done with it. */
export function OrderDetail({ order, onClose }: OrderDetailProps) {
  const t = useText()
  const { language } = useLanguage()
  const followKeys = useAsideKeys(onClose)
  // Asks with an empty id when the order has no customer. The heading then falls back to the
  // label, and the line below it is left out.
  const customer = useCustomerName(order.customer_id ?? '')
  const { label, amount, state, state_at, created_date, paid_at, reference, refundId, response_id, problem } = order
  // Its own `state` hides the one of the order, because it must also name a state that is past:
  // the list below calls it with 'PAID' after the order has moved on.
  const nameOf = (state: RecordOf<'PaymentOrder'>['state']) =>
    pickLanguageText(language, ...paymentOrderStateLabels[state])
  // Looked up by `order.problem`, so a new kind of problem needs a text here too. These tell what
  // came of the last try; the state of the order is shown apart from it.
  const problems = {
    REFUSED: t('The gateway does not let us in. Enter the merchant again.'),
    UNAVAILABLE: t('The gateway did not answer. Nothing has happened: try again later.'),
    TOO_LATE: t('It is too late to reverse this payment. Request a refund instead.'),
    NOT_TAKEN: t('The gateway did not do this.'),
  }
  // The way has two or three entries. An order in REFUND_UNKNOWN with a `paid_at` shows when it
  // was asked for, when it was paid and where it is now. In PAID the middle entry is left out,
  // since the last one already says it. The link is not mounted in READY, so no address is asked
  // for in that state.
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it from wherever the keyboard is
    <aside className="crm-split-aside payment" aria-label={label} onKeyDown={followKeys}>
      <header>
        <div>
          <h2>
            <bdi>{customer || label}</bdi>
          </h2>
          {customer && (
            <p className="text-muted">
              <bdi>{label}</bdi>
            </p>
          )}
        </div>
        <RiridaIconButton label={t('Close')} onClick={onClose}>
          <CloseGlyph />
        </RiridaIconButton>
      </header>
      <p className="payment-sum">
        <b>
          <CrmAmount amount={amount} currency="IRR" />
        </b>
      </p>
      <ol className="payment-way">
        <li>
          <span>{t('Asked for')}</span>
          <CrmTime value={created_date} />
          {!!response_id && (
            <Button variant="link" asChild>
              <Link to={createPageUrl('FormResponseViewer', { response_id })}>{t('Form response')}</Link>
            </Button>
          )}
        </li>
        {!!paid_at && state !== 'PAID' && (
          <li>
            <span>{nameOf('PAID')}</span>
            <CrmTime value={paid_at} />
          </li>
        )}
        <li aria-current="step">
          <span>{nameOf(state)}</span>
          <CrmTime value={state_at} />
        </li>
      </ol>
      {(reference || refundId) && (
        <div className="text-muted">
          {reference && (
            <p>
              {t('Provider reference')}: <bdi dir="ltr">{reference}</bdi>
            </p>
          )}
          {refundId && (
            <p>
              {t('Original refund')}:{' '}
              <bdi dir="ltr">{[refundId, order.providerRefundStatus].filter(Boolean).join(' · ')}</bdi>
            </p>
          )}
        </div>
      )}
      {problem && <Notice>{problems[problem]}</Notice>}
      {isUnconfirmed(state) && (
        <Notice>{t('Original result is unconfirmed. Do not create or resend a replacement.')}</Notice>
      )}
      {state !== 'READY' && <CheckoutLink order={order} />}
      <Steps order={order} />
    </aside>
  )
}

/**
 * Offers the payment page of this order once the server has given its address. Opening it stays
 * possible in later states, but copying is for a payable order only, so that a link which no
 * longer takes money isn't passed on to a customer.
 */
function CheckoutLink({ order: { id, state } }: { order: RecordOf<'PaymentOrder'> }) {
  const t = useText()
  // The key joins id and state, as in 'o1 PENDING'. When the order becomes 'o1 PAID' the key
  // differs, so an address read for the earlier state isn't kept for the new one.
  const { answer } = useAnswer(() => readCheckoutUrl({ order_id: id }), undefined, `${id} ${state}`)
  const url = answer?.checkoutUrl
  // Covers waiting, failure and an answer without an address alike: the link just isn't there, and
  // no error is shown. Below this line `url` is a string, also inside `copy`.
  if (!url) return null
  const copy = () =>
    attempt(() => writeClipboardText(url), {
      failed: t('The payment link was not copied'),
      done: t('Payment link copied'),
    })
  return (
    <p className="payment-link">
      <Button variant="link" asChild>
        <a href={url} target="_blank" rel="noopener noreferrer">
          {t('Open original payment link')}
        </a>
      </Button>
      {isPayable(state) && (
        <RiridaIconButton label={t('Copy payment link')} onClick={() => void copy()}>
          <RiridaCopy size={16} />
        </RiridaIconButton>
      )}
    </p>
  )
}

/**
 * Draws one button for each action that `paymentActionsOf` allows for the order, and sends the one
 * chosen. The buttons share a single request, so while one step is on its way all of them are
 * busy.
 */
function Steps({ order }: { order: RecordOf<'PaymentOrder'> }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { confirm } = useAppDialogs()
  const request = useRequest('PAYMENT_ACTION')
  const merchants = useRecords('MerchantConnection', { sort: 'created_date' })
  // `revision` belongs to the order as it is drawn, and goes out with the action. That tells the
  // server which version of the order the person was looking at.
  const { id: order_id, record_revision: revision, label, amount, state, connection_id } = order
  // Undefined while the connections load, or when the order's own one isn't among them.
  // `refundReady` then counts as false, so the offered actions can change once the list has
  // arrived.
  const merchant = merchants.records.find(({ id }) => id === connection_id)
  // Typed by PaymentAction, so an action without a name doesn't compile. Two names depend on the
  // state: VERIFY is a plain check while PENDING and a reconciliation in other states, and
  // REFUND_CHECK reconciles in REFUND_UNKNOWN.
  const names: Record<PaymentAction, string> = {
    REQUEST: t('Create payment link'),
    CANCEL: t('Cancel unsubmitted payment'),
    VERIFY: state === 'PENDING' ? t('Verify payment') : t('Reconcile original payment'),
    REVERSE: t('Reverse full payment'),
    REFUND: t('Request full refund'),
    REFUND_CHECK: state === 'REFUND_UNKNOWN' ? t('Reconcile original refund') : t('Check original refund'),
  }
  // Runs in two stages: the question, if the action needs one, and then the request. Saying no
  // ends it without a request and without an error.
  async function step(action: PaymentAction) {
    const sum = t('{0} rials', decimal(amount))
    const questions = {
      REVERSE: { title: t('Reverse {0}?', sum), confirmLabel: t('Reverse payment') },
      REFUND: { title: t('Refund {0}?', sum), confirmLabel: t('Refund payment') },
    }
    // REVERSE and REFUND give the whole sum back, so they are the two that ask first. For the
    // others this is undefined, which makes `isSure` true at once.
    const question = action === 'REVERSE' || action === 'REFUND' ? questions[action] : undefined
    // The sentence about the invoice is added only for an order with a `resourceId`. Otherwise
    // `filter(Boolean)` takes the empty entry out before the join.
    const isSure =
      !question ||
      (await confirm({
        ...question,
        emphasis: label,
        description: [
          t('The whole payment goes back to whoever has paid. When it arrives is up to their bank.'),
          order.resourceId && t('The invoice is open again once accounting has seen it.'),
        ]
          .filter(Boolean)
          .join(' '),
        cancelLabel: t('Keep payment'),
        tone: 'danger',
      }))
    // `attempt` is given the text for a step that fails. What was done isn't announced here, as
    // the order itself shows it.
    if (isSure)
      await attempt(() => request.send(stepPayment, { order_id, revision, action }, label), {
        failed: t('The step was not done'),
      })
  }
  // A request that is still open takes the place of the buttons. With them on screen, someone
  // could send a second step, such as another refund, before the result of the first is known.
  if (request.open) return <UnconfirmedRequest request={request.open} />
  // The first action is the prominent one, unless it gives money back. For REQUEST and CANCEL in
  // that order, REQUEST has index 0 and gets 'default', while CANCEL has index 1 and gets
  // 'outline'. REVERSE and REFUND are outlined even at index 0.
  return (
    <div className="payment-steps">
      {paymentActionsOf(order, !!merchant?.refundReady).map((action, at) => (
        <Button
          key={action}
          variant={at || action === 'REVERSE' || action === 'REFUND' ? 'outline' : 'default'}
          busy={request.isSending}
          onClick={() => void step(action)}
        >
          {names[action]}
        </Button>
      ))}
      {state === 'PENDING' && <p className="text-muted">{t('Checked by itself every few minutes.')}</p>}
    </div>
  )
}
