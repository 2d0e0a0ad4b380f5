import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { ExportDefinition } from '#common/crm/exports/records.ts'

export interface ExportReview {
  definition: ExportDefinition
  /** What it covers, such as the name of a segment. */
  filterSummary: readonly { label: string; value: string }[]
}

/** Shows what a file would hold before somebody takes it out of the CRM. */
export const openExportReview = createCrmDialog<ExportReview>(
  () => import('#client/crm/exports/ExportReviewDialog.tsx'),
)
