import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import * as functions from '#common/crm/records/page/functions.ts'

export const { assignRecord, shareRecord, getCrmActivity, getCrmPeople } = callable(functions, {
  assignRecord: {
    // Shows at once, and is taken back if the server refuses.
    plan: ({ record_id: id, owner_email, team_id }) => ({
      entity: 'CrmRecord',
      action: 'updated',
      id,
      patch: { owner_email, ...(team_id !== undefined && { team_id }) },
    }),
  },
})

export interface RecordAccess {
  record_id: string
  /** Who has it, or which colleagues are let in beside them. */
  mode: 'assignment' | 'sharing'
}

/** Asks who is to have a record, or who reads and edits it too. */
export const openRecordAccess = createCrmDialog<RecordAccess>(
  () => import('#client/crm/records/page/RecordAccessDialog.tsx'),
)
