import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ParticipantRole } from '#common/crm/messaging/mail/records.ts'
import type { MailAddress } from '#common/email/records.ts'

export interface Participating {
  record_id: string
  /** Missing while somebody is added. */
  participant?: RecordOf<'CrmParticipant'>
  /** Who is missing. */
  role?: ParticipantRole
  /** Who has written, if nobody knows them yet. */
  sender?: MailAddress
}

/** Says what another customer has to do with a record. */
export const openParticipant = createCrmDialog<Participating>(
  () => import('#client/crm/messaging/mail/ParticipantDialog.tsx'),
)
