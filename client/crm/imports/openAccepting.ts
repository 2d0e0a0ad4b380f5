import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { SourceFormatId } from '#common/crm/imports/sourceFormats.ts'

export interface AcceptingProps {
  import_id: string
  /** Those that were ticked. None: all that are ready. */
  row_ids: readonly string[]
  /** How many are ready. */
  count: number
  format: SourceFormatId
  /** The file says in which unit each product is counted. */
  hasUnits?: boolean
  onSaved: () => void
}

/** Asks why rows are right, and takes them all. */
export const openAccepting = createCrmDialog<AcceptingProps>(() => import('#client/crm/imports/AcceptingDialog.tsx'))
