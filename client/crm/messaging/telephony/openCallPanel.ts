import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Shows a call that goes on, over whatever page the person turns to. */
export const openCallPanel = createCrmDialog<{ run_id: string }>(
  () => import('#client/crm/messaging/telephony/CallPanel.tsx'),
)
