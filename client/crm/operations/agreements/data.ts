import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import * as functions from '#common/crm/operations/agreements/functions.ts'

export const { createServiceAccount, publishAgreement, changeCoverage, shareServiceAccount, listServicePromises } =
  callable(functions)

/** Adds something that a customer has of the business. `onSaved` gets its id. */
export const openServiceAccountEditor = createCrmDialog<{ customer_id?: string; onSaved?: (id: string) => void }>(
  () => import('#client/crm/operations/agreements/ServiceAccountEditor.tsx'),
)

export type AccountOperation = 'PUBLISH' | 'LIFECYCLE' | 'ACCESS'

/** Asks for what is agreed from now on, whether that counts, or who knows of it. */
export const openServiceEditor = createCrmDialog<{ account_id: string; operation: AccountOperation }>(
  () => import('#client/crm/operations/agreements/ServiceEditor.tsx'),
)
