import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PaymentAction } from '#common/crm/payments/paymentActions.ts'

/** Keeps what opens an account at the gateway, once that lets us in. What is empty stays as it is. */
export const saveMerchant = change<
  (input: {
    /** Of the account that is there already. */
    revision?: string
    merchantId: string
    enabled: boolean
    refundAccessToken: string
    refundTerminalId: string
  }) => RecordOf<'MerchantConnection'>
>({ cooldownMs: 0 })

/** An invoice of which something is left to pay, as accounting has said it last. */
export interface InvoiceBalance {
  resourceId: string
  /** Changes with all that accounting says of it. */
  resourceRevision: string
  /** Its number, and whose it is. */
  label: string
  outstanding: string
  amountUnit: string
}
/** Invoices for which people can be asked to pay online. */
export const findInvoiceBalances = read<(input: { text: string; resourceId?: string }) => InvoiceBalance[]>({
  isDirect: true,
})
/** Asks for what is left to pay of an invoice. Nobody says how much that is. */
export const reservePayment = change<
  (input: Pick<InvoiceBalance, 'resourceId' | 'resourceRevision'>) => RecordOf<'PaymentOrder'>
>({ cooldownMs: 0 })

export type InvoiceOrder = Pick<RecordOf<'PaymentOrder'>, 'id' | 'resourceId' | 'state' | 'amount' | 'booked_before'>
/**
 * The latest payment for which a customer was asked online, of each of these invoices. Whoever does not look after payments hears only of
 * money that has come.
 */
export const listInvoiceOrders = read<(input: { resourceId: string[] }) => InvoiceOrder[]>()

/** Does the next step of an order. The gateway is asked once this is stored, and the order says what came of it. */
export const stepPayment = change<
  (input: { order_id: string; revision: string; action: PaymentAction }) => RecordOf<'PaymentOrder'>
>({ cooldownMs: 0 })

/** Where the customer pays an order. */
export const readCheckoutUrl = read<(input: { order_id: string }) => { checkoutUrl: string | null }>()

/** An order as whoever holds its link sees it. */
export interface Checkout {
  /** Who asks for the money. */
  workspace: string
  purpose: 'INVOICE' | 'FORM'
  label: string
  /** In Iranian rials. */
  amount: string
  /**
   * "OFF": nobody can pay now, but perhaps later. "CHECKING": the gateway is being asked. "FAILED": the last try came to nothing, and
   * another one is open.
   */
  state: 'OPEN' | 'OFF' | 'CHECKING' | 'FAILED' | 'PAID' | 'RETURNED' | 'ENDED'
  paid_at?: string | null
  reference?: string | null
  /** The official numbers of the answers with which it came. */
  numbers?: string[]
}
export const readCheckout = read<(input: { token: string }) => Checkout>({ staleIfError: false })
/** Opens a way to the gateway, to pay the amount that the payer has read. */
export const openCheckout = change<(input: { token: string; amount?: string }) => { address: string }>({
  cooldownMs: 0,
})
/** Asks the gateway what has come of it: nothing in the address of a page says so. */
export const settleCheckout = change<(input: { token: string }) => Checkout>({ cooldownMs: 0 })
