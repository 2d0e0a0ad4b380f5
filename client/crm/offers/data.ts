import { callable } from '#client/core/data/serverFunctions.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import type { InputOf } from '#common/core/functions.ts'
import { recordResources as connected } from '#common/crm/links/functions.ts'
import * as functions from '#common/crm/offers/functions.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

export const {
  acceptPortalQuote,
  createQuoteLink,
  listAcceptedQuotes,
  quoteLinkChoices,
  reviewPortalQuote,
  reviewQuoteLink,
  revokeQuoteLink,
  recordResources,
} = callable({ ...functions, recordResources: connected })

/** Saves the PDF as the customer knows it: by the link that offers it, or because they have accepted it. */
export async function downloadPortalQuote(
  held: InputOf<typeof functions.reviewPortalQuote> | (PortalPlace & { link_id: string }),
  name: string,
) {
  const path = 'token' in held ? '/crm/portal-quote' : '/crm/accepted-quote'
  const { data } = await httpClient.post<Blob>(path, held, { responseType: 'blob' })
  const { downloadBlob } = await import('#client/core/files/downloads.ts')
  await downloadBlob(data, name)
}
