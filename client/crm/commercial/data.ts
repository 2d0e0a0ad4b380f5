import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/commercial/functions.ts'
import * as pricing from '#common/crm/commercial/pricing/functions.ts'

export const { saveQuoteVersion, getQuoteOutput, readAddressee, readAcceptedTotal, readReplacement, saveBundle } =
  callable(functions)
export const { pricingSources } = callable({ pricingSources: pricing.pricingSources })
