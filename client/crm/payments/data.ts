import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/payments/functions.ts'

export const { openCheckout, readCheckout, readCheckoutUrl, saveMerchant, settleCheckout, stepPayment } =
  callable(functions)
