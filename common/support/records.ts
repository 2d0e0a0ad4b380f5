import type { SupportCategoryDefinition } from '#common/support/categories.ts'
import type {
  SupportActivity,
  SupportGrantState,
  SupportPriority,
  SupportScope,
  SupportStatus,
} from '#common/support/codes.ts'
import type { SupportReplyTemplate } from '#common/support/settings.ts'

/** A file that came with a message. */
export interface SupportFile {
  id?: string
  file_url: string
  file_name: string
  file_type?: string
  size?: number
  width?: number
  height?: number
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * Somebody's question to the help desk. Its task in the workspace of the staff holds how far it is, how urgent, and who
     * works on it.
     */
    SupportCase: {
      title: string
      category: string
      /** Where the person was who asked, and who that is. */
      customer_workspace_id: string
      requester_id: string
      requester_email: string
      task_id: string
      /** Those who see to it while nobody has taken it: a role of the staff. */
      team: string
      /** When staff first answered. */
      first_response_at?: string | null
      /** Since when there is nothing left to do. */
      resolved_at?: string | null
      last_customer_reply_at?: string | null
      /** While the customer has to answer, no time runs: since when, and how much working time that has taken before. */
      waiting_since?: string | null
      waited_ms?: number
      incident_id?: string | null
      /** When staff last signed the customer out everywhere, and out of how many sessions. */
      contained_at?: string | null
      ended_sessions?: number
    }
    /** What somebody has written in a case, or what has happened to it. */
    SupportMessage: {
      case_id: string
      kind: 'SUPPORT_MESSAGE' | 'SUPPORT_INTERNAL_NOTE' | 'SUPPORT_STATUS' | 'SUPPORT_ACTIVITY'
      author_id: string
      /** Staff have written it under the name of their team. */
      is_from_team?: boolean
      is_staff: boolean
      body: string
      status?: SupportStatus | null
      priority?: SupportPriority | null
      activity?: SupportActivity | null
      attachments?: SupportFile[]
    }
    /** Opens the files of a message: to the staff who see its task, or to the customer. */
    SupportFiles: {
      message_id: string
      task_id?: string | null
      reader_email?: string | null
      files: SupportFile[]
    }
    /** Lets staff work in the customer's workspace for one case, as far as whoever has allowed it may do that themselves. */
    SupportAccessGrant: {
      case_id: string
      workspace_id_granted: string
      status: SupportGrantState
      scopes: SupportScope[]
      /** What staff want to do there. */
      reason: string
      requested_by: string
      decided_by?: string | null
      decided_at?: string | null
      /** When staff last worked there. */
      used_at?: string | null
    }
    /** Somebody of the staff has put a case out of their own queue, until the customer writes again. */
    SupportClearing: { case_id: string; cleared_at: string }
    /** What staff have made of a case afterwards. */
    SupportReview: {
      case_id: string
      note: string
      quality: 'reviewed' | 'follow_up'
      reviewed_at: string
      /** The task in which the cause is dealt with. */
      engineering_task_id?: string | null
    }
    /** What the help desk is set to. There is one of each. */
    SupportCategories: { items: SupportCategoryDefinition[] }
    SupportReplyTemplates: { items: SupportReplyTemplate[] }
  }
}
