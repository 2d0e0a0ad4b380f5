import type { ChosenParticipant, InteractionPermissionKey } from '#common/interactions/participants.ts'
import type { InteractionStatus, InteractionTerms, ProposalStatus } from '#common/interactions/terms.ts'

/** Who of a side takes part, as the record of an interaction keeps it. */
export interface StoredParticipant extends ChosenParticipant {
  workspace_id: string
  /** Keeps their restrictions, and takes no part in what people write to each other. */
  is_intern?: boolean
  /** By permission, who has last decided about it for this person. */
  permission_provenance?: Partial<Record<InteractionPermissionKey, { changed_at: string; changed_by_email: string }>>
}

declare module '#common/core/records.ts' {
  interface Records {
    /** A standing link between two workspaces. It belongs to both, and only the server writes it. */
    Interaction: {
      name: string
      purpose?: string | null
      /** Until then the other side can answer a request. */
      expires_at?: string | null
      status: InteractionStatus
      sender_workspace_id: string
      receiver_workspace_id: string
      /** The terms in force. Until there are some, those of the newest proposal. */
      terms: InteractionTerms
      /** Rises with every step. Who takes the next one says which state they have seen. */
      current_revision: number
      /** The workspace that is to answer, as long as this is a request. */
      awaits_workspace_id?: string | null
      /** The workspace that has asked last, if not the sender: to answer with other terms is not to ask. */
      asked_by_workspace_id?: string | null
      /** Who has suspended it can resume it. */
      suspended_by_workspace_id?: string | null
      participants: StoredParticipant[]
      /** Who took part before: their names stay on what they wrote. */
      former_participants?: Pick<StoredParticipant, 'email' | 'workspace_id'>[]
      direct_messages_enabled?: boolean
      /** The workspaces that offer this one first. */
      default_for?: string[]
      /** Instead of the logos of both workspaces. */
      icon?: string | null
      color?: string | null
    }
    /** One version of what was proposed. All are kept. */
    InteractionProposal: {
      interaction_id: string
      revision: number
      author_workspace_id: string
      status: ProposalStatus
      message?: string | null
      /** Why the other side has declined it. */
      answer?: string | null
      terms: InteractionTerms
      /** By workspace, whom it sends. */
      participant_config: Record<string, ChosenParticipant[]>
    }
    /** What a workspace allows others: there is one for each. */
    InteractionSettings: {
      searchable?: boolean
      receive_requests?: boolean
      default_full_interaction?: boolean
      blocked_workspace_ids?: string[]
    }
  }
}
