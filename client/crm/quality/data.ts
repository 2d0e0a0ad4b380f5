import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { EnrichmentAction } from '#common/crm/quality/functions.ts'
import * as functions from '#common/crm/quality/functions.ts'

export const { decideEnrichment, findMatches, listDataQuality, listNextWork, proposeEnrichment } = callable(functions)

/** Proposes a correction of a customer to those who edit them. */
export const openProposal = createCrmDialog<{ customer_id: string }>(
  () => import('#client/crm/quality/EnrichmentProposalForm.tsx'),
)
export const openDecision = createCrmDialog<{ enrichment: RecordOf<'CrmEnrichment'>; action: EnrichmentAction }>(
  () => import('#client/crm/quality/EnrichmentDecision.tsx'),
)
