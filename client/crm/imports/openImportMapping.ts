import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

export interface ImportMappingProps {
  opened?: RecordOf<'CrmImportMapping'>
  onSaved: (mapping: RecordOf<'CrmImportMapping'>) => void
}

/** Changes what another system calls our properties and stages, or says it for a new one. */
export const openImportMapping = createCrmDialog<ImportMappingProps>(
  () => import('#client/crm/imports/ImportMappingEditor.tsx'),
)
