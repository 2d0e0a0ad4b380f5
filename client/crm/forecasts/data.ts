import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/crm/forecasts/functions.ts'

const calls = callable(functions)
export const {
  saveForecast,
  readForecast,
  saveSalesTarget,
  readSalesTarget,
  readInvoiceChoices,
  readForecastPlan,
  listForecastDeals,
  submitForecast,
  adjustForecast,
} = calls

export const classifyDeal = asRequest('FORECAST_CATEGORY', calls.classifyDeal, ({ record_id }) => ({
  subject: record_id,
}))
