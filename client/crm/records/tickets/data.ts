import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import * as functions from '#common/crm/records/tickets/functions.ts'

export const { splitTicket, mergeTicket, undoTicketComposition, getServiceEffort } = callable(functions, {})

export const openTicketSplit = createCrmDialog<{ record_id: string }>(
  () => import('#client/crm/records/tickets/TicketSplit.tsx'),
)
export const openTicketMerge = createCrmDialog<{ record_id: string }>(
  () => import('#client/crm/records/tickets/TicketMerge.tsx'),
)

/** What has become of two tickets. */
export interface Composition {
  operation: 'SPLIT' | 'MERGE'
  /** The ticket that was split off from the other, or merged into it. */
  part_id: string
  whole_id: string
}

export const openCompositionUndo = createCrmDialog<Composition>(
  () => import('#client/crm/records/tickets/CompositionUndoForm.tsx'),
)
