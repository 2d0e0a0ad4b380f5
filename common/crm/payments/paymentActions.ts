import type { RecordOf } from '#common/core/records.ts'
import type { Condition } from '#common/core/search.ts'
import type { Title } from '#common/crm/foundation/sections.ts'
import type { PaymentOrderState } from '#common/crm/payments/records.ts'

export const paymentOrderStateLabels: Readonly<Record<PaymentOrderState, Title>> = {
  READY: ['Ready', 'آماده', 'Hazır'],
  SUBMITTING: ['Submitting payment request', 'در حال ارسال', 'Ödeme isteği gönderiliyor'],
  PENDING: ['Awaiting payment verification', 'در انتظار پرداخت', 'Ödeme bekleniyor'],
  VERIFYING: ['Verifying payment', 'در حال بررسی پرداخت', 'Ödeme kontrol ediliyor'],
  VERIFY_UNKNOWN: ['Verification needs reconciliation', 'نتیجه را بررسی کنید', 'Ödendi mi, kontrol edin'],
  PAID: ['Verified payment', 'پرداخت شد', 'Ödendi'],
  REVERSING: ['Reversing payment', 'در حال برگرداندن پرداخت', 'Ödeme geri alınıyor'],
  REVERSED: ['Payment reversed', 'پرداخت برگردانده شد', 'Ödeme geri alındı'],
  CANCELLED: ['Cancelled before submission', 'لغو شد', 'Vazgeçildi'],
  REJECTED: ['Provider rejected request', 'درگاه نپذیرفت', 'Zarinpal kabul etmedi'],
  UNKNOWN: ['Result unconfirmed', 'نتیجه معلوم نیست', 'Sonucu belli değil'],
  REFUNDING: ['Requesting refund', 'در حال درخواست بازپرداخت', 'İade isteniyor'],
  REFUND_CHECKING: ['Checking refund', 'در حال بررسی بازپرداخت', 'İade kontrol ediliyor'],
  REFUND_REQUESTED: ['Refund requested', 'بازپرداخت درخواست شد', 'İade istendi'],
  REFUND_UNKNOWN: ['Refund result unconfirmed', 'نتیجهٔ بازپرداخت معلوم نیست', 'İadenin sonucu belli değil'],
  EXPIRED: ['Ended without payment', 'بدون پرداخت پایان یافت', 'Ödenmeden kapandı'],
}

const unconfirmed = new Set<PaymentOrderState>([
  'SUBMITTING',
  'VERIFYING',
  'REVERSING',
  'UNKNOWN',
  'REFUNDING',
  'REFUND_CHECKING',
  'REFUND_UNKNOWN',
])
/** The gateway has been asked for something, and nobody knows yet what came of it. */
export const isUnconfirmed = (state: PaymentOrderState) => unconfirmed.has(state)

const needy = ['READY', 'VERIFY_UNKNOWN', 'UNKNOWN', 'REFUND_UNKNOWN'] satisfies PaymentOrderState[]
/** Finds the payments with which somebody has to do something, also those for what was rejected. */
export const paymentsInNeed: Condition<'state' | 'is_unwanted'>[] = [
  { field: ['state', 'is_unwanted'], texts: [...needy, 'true'] },
  { field: 'state', texts: [...needy, 'PAID'] },
]

const over = new Set<PaymentOrderState>(['REVERSED', 'CANCELLED', 'REJECTED', 'EXPIRED', 'REFUND_REQUESTED'])
/** Nobody pays it any more, nor does its payment stand: the same money can be asked for again. */
export const isPaymentOver = (state: PaymentOrderState) => over.has(state)

const untaken = new Set<PaymentOrderState>(['READY', 'SUBMITTING', 'CANCELLED', 'REJECTED'])
/** The gateway has taken it, so that its link leads somewhere. */
export const isTaken = ({ state, paid_at }: Pick<RecordOf<'PaymentOrder'>, 'state' | 'paid_at'>) =>
  !untaken.has(state) && (state !== 'UNKNOWN' || !!paid_at)

/** Somebody may still pay it. */
export const isPayable = (state: PaymentOrderState) => state === 'PENDING'

export const PAYMENT_ACTIONS = ['REQUEST', 'CANCEL', 'VERIFY', 'REVERSE', 'REFUND', 'REFUND_CHECK'] as const
export type PaymentAction = (typeof PAYMENT_ACTIONS)[number]

const actions: { [State in PaymentOrderState]?: PaymentAction[] } = {
  READY: ['REQUEST', 'CANCEL'],
  PENDING: ['VERIFY'],
  VERIFY_UNKNOWN: ['VERIFY'],
  PAID: ['REVERSE', 'REFUND'],
  REFUND_REQUESTED: ['REFUND_CHECK'],
  REFUND_UNKNOWN: ['REFUND_CHECK'],
}

/** What people can do with an order now, in the order of the buttons. `refundReady`: of the account at which it was paid. */
export const paymentActionsOf = (
  { state, refundId }: Pick<RecordOf<'PaymentOrder'>, 'state' | 'refundId'>,
  refundReady: boolean,
) =>
  (actions[state] ?? []).filter(
    action => (action !== 'REFUND' || refundReady) && (action !== 'REFUND_CHECK' || !!refundId),
  )
