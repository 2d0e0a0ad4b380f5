import { callable } from '#client/core/data/serverFunctions.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import * as functions from '#common/crm/offers/files/functions.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

export const {
  listMissingResources,
  listPortalResources,
  portalFileChoices,
  reviewPortalResource,
  revokePortalResource,
  sharePortalResource,
} = callable(functions)

/** Saves a file as the customer knows it. */
export async function downloadPortalResource(
  asked: PortalPlace & { case_id: string; resource_id: string },
  name: string,
) {
  const { data } = await httpClient.post<Blob>('/crm/portal-resource', asked, { responseType: 'blob' })
  const { downloadBlob } = await import('#client/core/files/downloads.ts')
  await downloadBlob(data, name)
}
