import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Asks a customer to pay an invoice online, for those who configure the CRM. `resourceId`: the invoice, if it is known. */
export const openReservation = createCrmDialog<{ resourceId?: string }>(
  () => import('#client/crm/payments/ReserveDialog.tsx'),
)
