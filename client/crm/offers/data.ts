import { callable } from '#client/core/data/serverFunctions.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import type { InputOf } from '#common/core/functions.ts'
import * as functions from '#common/crm/offers/functions.ts'

export const {
  acceptPortalQuote,
  createQuoteLink,
  quoteLinkChoices,
  reviewPortalQuote,
  reviewQuoteLink,
  revokeQuoteLink,
} = callable(functions)

/** Saves the PDF as the customer knows it. */
export async function downloadPortalQuote(held: InputOf<typeof functions.reviewPortalQuote>, name: string) {
  const { data } = await httpClient.post<Blob>('/crm/portal-quote', held, { responseType: 'blob' })
  const { downloadBlob } = await import('#client/core/files/downloads.ts')
  await downloadBlob(data, name)
}
