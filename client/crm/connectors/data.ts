import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { Connector } from '#common/crm/connectors/connectors.ts'
import * as functions from '#common/crm/connectors/functions.ts'

export const { listConnectors, switchInvoicing } = callable(functions)

/** Stops drafts of invoices, or lets them leave again. */
export const openInvoicingPause = createCrmDialog<{ connector: Connector }>(
  () => import('#client/crm/connectors/InvoicingPauseDialog.tsx'),
)
