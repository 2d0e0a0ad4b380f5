/*
 * Makes client calls out of the shared function definitions and names the ones the payment screens
 * import.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/payments/functions.ts'

export const {
  findInvoiceBalances,
  listInvoiceOrders,
  openCheckout,
  readCheckout,
  readCheckoutUrl,
  reservePayment,
  saveMerchant,
  settleCheckout,
  stepPayment,
} = callable(functions)
