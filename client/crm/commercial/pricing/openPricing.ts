import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { AssignedBook } from '#common/crm/commercial/pricing/functions.ts'

/** Adds a price book, or changes what it is called. */
export const openBookEditor = createCrmDialog<{
  book?: RecordOf<'CrmPriceBook'>
  onSaved?: (book: RecordOf<'CrmPriceBook'>) => void
}>(() => import('#client/crm/commercial/pricing/PriceBookEditor.tsx'))

/** Asks who is to have a price book, or who reads and edits it too. */
export const openBookPeople = createCrmDialog<{ book_id: string; mode: 'owner' | 'access' }>(
  () => import('#client/crm/commercial/pricing/PriceBookPeople.tsx'),
)

export interface PriceAssignment {
  customer: RecordOf<'CrmCustomer'>
  /** All that can have one, where somebody adds it. */
  profiles?: readonly RecordOf<'CrmCustomer'>[]
  /** What they have until now. Missing for one more. */
  assigned?: AssignedBook
  /** Ends it or brings it back, rather than change it. */
  isLifecycle?: boolean
}

/** Gives a customer a price book, or another one instead. */
export const openPriceAssignment = createCrmDialog<PriceAssignment>(
  () => import('#client/crm/commercial/pricing/CustomerPriceAssignmentEditor.tsx'),
)
