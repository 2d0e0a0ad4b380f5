import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import * as functions from '#common/crm/sequences/functions.ts'

export const { enrollLead, listSequences } = callable(functions)

/** Begins a sequence for a lead, once the person has read its steps. */
export const openEnrollment = createCrmDialog<{ record_id: string; title: string }>(
  () => import('#client/crm/sequences/EnrollmentDialog.tsx'),
)
