import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/messaging/phonebooks/functions.ts'

export const {
  cancelPhonebookOperation,
  importVaultPhone,
  readPhonebook,
  reconcilePhonebookOperation,
  reviewPhonebookEntry,
  savePhonebookGroup,
  writePhonebookEntry,
} = callable(functions)

export const openPhonebookGroups = createCrmDialog<{ panel: RecordOf<'SmsPanel'> }>(
  () => import('#client/crm/messaging/phonebooks/PhonebookGroupsDialog.tsx'),
)

/** What somebody takes out of an item of their vault. It is nowhere but in the open dialog. */
export interface VaultPhoneSelection {
  item_id: string
  version: number
  name: string
  phone: string
}
export const openVaultImport = createCrmDialog<VaultPhoneSelection>(
  () => import('#client/crm/messaging/phonebooks/VaultImportDialog.tsx'),
)
