import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Asks which number is to be called for a record, and on which telephone of the person. */
export const openPlaceCall = createCrmDialog<{ record_id: string }>(
  () => import('#client/crm/messaging/telephony/PlaceCallDialog.tsx'),
)
