import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ServiceAction } from '#common/crm/operations/records.ts'

export interface ServiceDecision {
  record_id: string
  /** What the ticket is called. */
  title: string
  action: ServiceAction
  /** The service account whose agreement it gets, instead of what its queue promises. */
  account?: Pick<RecordOf<'CrmServiceAccount'>, 'id' | 'name'>
}

/** Asks for the reason of a decision about the service time of a ticket. */
export const openServiceAction = createCrmDialog<ServiceDecision>(
  () => import('#client/crm/operations/ServiceActionDialog.tsx'),
)
