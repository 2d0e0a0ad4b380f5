/*
 * Defines the refusals of payments, each with an HTTP status, a code and an English sentence that
 * copy.ts translates. They are functions: callers throw what a call returns, and may add details
 * to it first. Incomplete input gets 400, a state that stands in the way 409, and too many tries
 * 429.
 */
import '#server/crm/payments/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const merchantMissing = refusal(400, 'MERCHANT_MISSING', 'Enter the merchant identifier of your account.')
export const refundsIncomplete = refusal(
  400,
  'MERCHANT_REFUNDS_INCOMPLETE',
  'Refunds need both an access token and a terminal.',
)
export const refundsRefused = refusal(
  409,
  'MERCHANT_REFUNDS_REFUSED',
  'The gateway does not take this access token and terminal.',
)
export const notAskable = refusal(
  409,
  'INVOICE_NOT_PAYABLE',
  'Nothing can be paid online for this invoice: only whole amounts in toman or rials.',
)
/**
 * reservePayment adds the order_id of the open order to this one.
 */
export const alreadyAsked = refusal(409, 'INVOICE_ASKED', 'A payment for this invoice is open already.')
export const alreadyPaid = refusal(
  409,
  'INVOICE_PAID',
  'This invoice has been paid online. Accounting has to show that payment before more can be asked for.',
)
export const overInvoiced = refusal(
  409,
  'INVOICE_NOT_AGREED',
  'More was invoiced than the customer has agreed to. Nobody is asked to pay until accounting has corrected that.',
)
/**
 * Covers a merchant that is missing or not enabled, and also a gateway connection that fails for
 * good while somebody opens the checkout.
 */
export const paymentsOff = refusal(409, 'PAYMENTS_OFF', 'Payments are off at the moment.')
export const notPayable = refusal(409, 'PAYMENT_CLOSED', 'This can not be paid any more.')
export const amountChanged = refusal(
  409,
  'PAYMENT_CHANGED',
  'The amount has changed meanwhile. Please look at it before you pay.',
)
export const notTaken = refusal(409, 'PAYMENT_NOT_TAKEN', 'The gateway does not take this payment.')
export const tooManyTries = refusal(429, 'PAYMENT_TRIES', 'That was tried very often. Please wait some minutes.')
