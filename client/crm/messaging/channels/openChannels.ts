import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ChannelKind } from '#common/crm/messaging/channels/records.ts'

type Connection = RecordOf<'CrmChannel'>

/** Where customers write to the workspace on a channel, and for a website the code that it needs. */
export const openConnections = createCrmDialog<{ channel: Connection['channel'] }>(
  () => import('#client/crm/messaging/channels/ChannelConnections.tsx'),
)

/** For those who configure the CRM. Without a connection these make a new one. */
export const openChannelEditor = createCrmDialog<{ kind: ChannelKind; connection?: Connection }>(
  () => import('#client/crm/messaging/channels/ChannelConnectionEditor.tsx'),
)
export const openGatewayEditor = createCrmDialog<{ gateway?: Connection }>(
  () => import('#client/crm/messaging/website-chat/WebsiteGatewayEditor.tsx'),
)
