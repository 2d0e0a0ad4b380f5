import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Applies a macro to a ticket, once the person has read its steps. */
export const openServiceMacros = createCrmDialog<{ record_id: string; title: string }>(
  () => import('#client/crm/followups/ServiceMacroDialog.tsx'),
)
