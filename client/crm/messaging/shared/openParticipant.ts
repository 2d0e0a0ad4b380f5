import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ParticipantRole } from '#common/crm/messaging/mail/records.ts'

export interface Participating {
  record_id: string
  /** Missing while somebody is added. */
  participant?: RecordOf<'CrmParticipant'>
  /** Who is missing. */
  role?: ParticipantRole
  /** What somebody has written whom nobody knows yet. */
  mail?: RecordOf<'RetrievedMessage'>
}

/** Says what another customer has to do with a record. */
export const openParticipant = createCrmDialog<Participating>(
  () => import('#client/crm/messaging/mail/ParticipantDialog.tsx'),
)
