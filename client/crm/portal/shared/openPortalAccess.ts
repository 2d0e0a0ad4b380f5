import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Invites a customer to their own page from wherever somebody writes with them. */
export const openPortalAccess = createCrmDialog<{ customer_id: string }>(
  () => import('#client/crm/portal/PortalAccessDialog.tsx'),
)
