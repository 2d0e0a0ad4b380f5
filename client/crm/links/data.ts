import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import * as functions from '#common/crm/links/functions.ts'
import type { LinkedKind } from '#common/crm/links/records.ts'

export const { linkResource, recordResources, resourceChoices, resourceRecords } = callable(functions)

/** Connects something that is there with a lead, deal, ticket or quotation. */
export const openConnecting = createCrmDialog<{ record_id: string; kinds: readonly LinkedKind[] }>(
  () => import('#client/crm/links/ResourceLinkDialog.tsx'),
)
