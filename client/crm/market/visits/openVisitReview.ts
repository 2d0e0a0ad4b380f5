import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { NotedVisit } from '#client/crm/visits/shared/visitJournal.ts'

/** Makes a task of a visit that somebody has noted in their journal. */
export const openVisitReview = createCrmDialog<{ entry: NotedVisit }>(
  () => import('#client/crm/market/visits/VisitReviewDialog.tsx'),
)
