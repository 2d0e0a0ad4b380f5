import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Makes a task of what is to be done next for a record. */
export const openFollowUpTask = createCrmDialog<{ record_id: string }>(
  () => import('#client/crm/records/work/FollowUpTaskDialog.tsx'),
)
