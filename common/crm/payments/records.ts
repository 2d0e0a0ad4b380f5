import type { ConnectionState } from '#common/connections/connectionState.ts'

export const PAYMENT_ORDER_STATES = [
  'READY',
  'SUBMITTING',
  'PENDING',
  'VERIFYING',
  'VERIFY_UNKNOWN',
  'PAID',
  'REVERSING',
  'REVERSED',
  'CANCELLED',
  'REJECTED',
  'UNKNOWN',
  'REFUNDING',
  'REFUND_CHECKING',
  'REFUND_REQUESTED',
  'REFUND_UNKNOWN',
  'EXPIRED',
] as const
export type PaymentOrderState = (typeof PAYMENT_ORDER_STATES)[number]

/** Why the gateway has not done the last step. Nothing has happened then. */
export const PAYMENT_PROBLEMS = ['REFUSED', 'UNAVAILABLE', 'TOO_LATE', 'NOT_TAKEN'] as const
export type PaymentProblem = (typeof PAYMENT_PROBLEMS)[number]

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    INVOICE_PAID: { amount: string; label: string; reference: string }
    INVOICE_MONEY_BACK: { amount: string; label: string; isRefund: boolean }
  }
}
declare module '#common/core/records.ts' {
  interface Records {
    /** The account at the payment gateway at which customers pay. Older ones stay: what was paid there goes back from there. */
    MerchantConnection: ConnectionState & {
      /** Payments may be asked for. */
      enabled: boolean
      /** Nobody pays here any more: another account has taken its place. */
      is_replaced: boolean
      /** It is known what refunds need. */
      refundReady: boolean
    }
    /** Money that somebody is asked for, once. Only the server writes these. */
    PaymentOrder: {
      state: PaymentOrderState
      /** Since when. */
      state_at: string
      /** In whole Iranian rials. */
      amount: string
      /** What it is for, as the payer knows it: the number of an invoice, or the name of a form. */
      label: string
      /** The invoice: all that was owed of it. */
      resourceId?: string | null
      /** What accounting knew as paid of that then, in rials. */
      booked_before?: string | null
      /** Who owes it. */
      customer_id?: string | null
      /** The answers with which it came, and their form. */
      response_id?: string | null
      form_id?: string | null

      /** The way to the gateway on which it was paid, or may have been. */
      attempt_id?: string | null
      /** The account at which that is. */
      connection_id?: string | null
      /** The number that the gateway has given the payment. */
      reference?: string | null
      paid_at?: string | null
      /** It was paid for what was rejected, and somebody has to give it back. */
      is_unwanted?: boolean
      /** The payment as the gateway names it for a refund. */
      refundId?: string | null
      /** What it says of that, in its own words. */
      providerRefundStatus?: string | null

      /** When the gateway was asked for what can happen only once, such as a refund. */
      asked_at?: string | null
      problem?: PaymentProblem | null
      /** When the server looks next at what has come of it. */
      look_at?: string | null
      /** Until then it can be paid. */
      ends_at: string
    }
    /** One way to the gateway. Whoever comes back without having paid goes on another one. */
    PaymentAttempt: {
      order_id: string
      connection_id: string
      /** As the gateway names it. */
      authority: string
      /** What is paid there: the order may ask for another amount by now. Older ones don't say it. */
      amount?: string
      /** Nothing can come of it any more. */
      is_over: boolean
    }
  }
}
