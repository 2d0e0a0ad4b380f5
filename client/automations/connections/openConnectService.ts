import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { ConnectedService } from '#common/automations/connections/services.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface ServiceToConnect {
  service: ConnectedService
  /** As it is by now. */
  connection?: RecordOf<'AutomationConnection'>
}

/** Asks where a service is, and for the token with which rules write there. */
export const openConnectService = createDialog<ServiceToConnect>(
  () => import('#client/automations/connections/ConnectService.tsx'),
)
