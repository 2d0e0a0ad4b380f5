import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Adds a connection with a tool elsewhere, or changes one. */
export const openConnectionEditor = createCrmDialog<{
  connection?: RecordOf<'CrmEventConnection'>
  onSaved?: () => void
}>(() => import('#client/crm/followups/ConnectionEditor.tsx'))
