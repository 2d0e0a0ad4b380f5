import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Makes a task of what is to be done next for a record. */
export const openFollowUpTask = createCrmDialog<{ record_id: string; recovers?: string; title?: string }>(
  () => import('#client/crm/records/work/FollowUpTaskDialog.tsx'),
)

/** Makes a meeting that belongs to a record, or a task with all that can be said of it. */
export const openNewMeeting = createCrmDialog<{ record_id: string }>(
  () => import('#client/crm/records/work/NewMeetingDialog.tsx'),
)
