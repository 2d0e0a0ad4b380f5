import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The telephone exchanges, and how far each has told. */
export const openPbxConnections = createCrmDialog(
  () => import('#client/crm/messaging/telephony/PbxConnectionsSection.tsx'),
)

/** Connects an exchange, or changes how that is done. */
export const openPbxConnection = createCrmDialog<{ connection?: RecordOf<'PbxConnection'> }>(
  () => import('#client/crm/messaging/telephony/PbxConnectionEditor.tsx'),
)
