import type { RecordOf } from '#common/core/records.ts'

/** What a participant has to do with a record: also what a stage can ask for. */
export const PARTICIPANT_ROLES = ['DECISION_MAKER', 'INFLUENCER', 'USER', 'BILLING', 'TECHNICAL'] as const
export type ParticipantRole = (typeof PARTICIPANT_ROLES)[number]

export const participantRoleLabels: Record<ParticipantRole, readonly [string, string, string]> = {
  DECISION_MAKER: ['Decision maker', 'تصمیم‌گیرنده', 'Karar veren'],
  INFLUENCER: ['Influencer', 'اثرگذار', 'Kararda etkili'],
  USER: ['User', 'کاربر', 'Kullanıcı'],
  BILLING: ['Billing', 'امور مالی', 'Faturalama'],
  TECHNICAL: ['Technical contact', 'رابط فنی', 'Teknik sorumlu'],
}

/** So many take part in one record at once, and so many conversations belong to it. */
export const MOST_PARTICIPANTS = 50
export const MOST_EMAIL_CONNECTIONS = 500

declare module '#common/core/records.ts' {
  interface Records {
    /** Another customer who has to do with a lead, deal, ticket or quotation. */
    CrmParticipant: {
      record_id: string
      customer_id: string
      role: ParticipantRole
      /** How they are related to the customer of the record: once that has ended, somebody has to look at it before they get new mail. */
      relationship_id?: string | null
      /** Since when they have no part in it any more. An instant. */
      retired_at?: string | null
      /** The ticket that was merged into this one, and has brought them along. */
      merged_from?: string
    }
    /**
     * A mail conversation belongs to a record: also all that comes later. Whoever reads the mailbox reads this, and of the record only what
     * they read anyway.
     */
    CrmEmailConnection: {
      record_id: string
      /** The mailbox, and the conversation in it. */
      connection_id: string
      thread_id: string
      /** The ticket that was merged into this one, and has brought it along. */
      merged_from?: string
    }
    /**
     * Somebody waits for an answer by mail: there is one for each conversation, for as long as that is so. In a mailbox that colleagues share
     * that can be anybody, else whoever writes about a record.
     */
    CrmEmailQuestion: {
      connection_id: string
      thread_id: string
      /** About which they have asked, if the conversation belongs to a record. */
      record_id?: string
      /** The first mail that nobody has answered, and when it came. */
      message_id: string
      waiting_since: string
    }
  }
}

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    EMAIL_RECEIVED: { from: string; subject: string }
    /** `outcome`: unless it has left as it should. `not_before`: it waits for this time. */
    EMAIL_SENT: {
      to: string
      subject: string
      outcome?: Pick<RecordOf<'OutgoingEmail'>, 'state' | 'returned' | 'takenOverBy'>
      not_before?: string
    }
  }
}
