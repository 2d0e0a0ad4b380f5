import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

export interface AcceptingProps {
  import_id: string
  /** Those that were ticked. None: all that are ready. */
  row_ids: readonly string[]
  /** How many are ready. */
  count: number
  /** They are products, which may be known with older prices. */
  areProducts: boolean
  onSaved: () => void
}

/** Asks why rows are right, and takes them all. */
export const openAccepting = createCrmDialog<AcceptingProps>(() => import('#client/crm/imports/AcceptingDialog.tsx'))
