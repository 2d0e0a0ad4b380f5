import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

type Panel = RecordOf<'SmsPanel'>

/** Connects an account, and goes on where somebody has left off. `isRenewed`: what opens it is to be entered anew. */
export const openPanelConnection = createCrmDialog<{ panel?: Panel; isRenewed?: boolean }>(
  () => import('#client/crm/messaging/panels/PanelConnectionWizard.tsx'),
)
export const openPanelEditor = createCrmDialog<{ panel: Panel }>(
  () => import('#client/crm/messaging/panels/PanelEditor.tsx'),
)
export const openReceiving = createCrmDialog<{ panel: Panel; settings?: RecordOf<'ReceivingSettings'> }>(
  () => import('#client/crm/messaging/panels/ReceivingDialog.tsx'),
)
export const openInboundAssignment = createCrmDialog<{ conversation: RecordOf<'CrmConversation'> }>(
  () => import('#client/crm/messaging/panels/InboundAssignDialog.tsx'),
)
