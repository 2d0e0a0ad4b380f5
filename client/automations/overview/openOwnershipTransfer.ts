import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface OwnershipTransfer {
  rule: RecordOf<'AutomationRule'>
  onDone: () => void
}

/** Asks to whom a rule is handed on. */
export const openOwnershipTransfer = createDialog<OwnershipTransfer>(
  () => import('#client/automations/overview/TransferOwnership.tsx'),
)
