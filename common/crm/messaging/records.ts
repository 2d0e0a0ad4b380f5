declare module '#common/core/records.ts' {
  interface Records {
    /** What a customer and the business write to each other about a ticket. So far that happens on the customer's own page. */
    CrmConversation: {
      record_id: string
      channel: 'PORTAL'
      /** Who follows it there: a `PortalPrincipal`. Nobody else does, not even of the same customer. */
      principal_id: string
      /** What they call it. */
      label: string
      can_reply: boolean
      /** They have begun it: then it goes on for some time after each message. */
      is_theirs?: boolean
      expires_at: string
      revoked_at?: string | null
      /** The ticket that was merged into this one, with which it came. */
      merged_from?: string | null
    }
    CrmMessage: { conversation_id: string; authorship: 'STAFF' | 'CUSTOMER'; body: string }
    /** Whether a customer may open requests of their own, and who gets them. */
    PortalIntakePolicy: {
      customer_id: string
      queue_id: string
      owner_email: string
      enabled: boolean
      /** They may also tell of others, who become leads of the same owner. */
      referrals?: boolean
    }
  }
}
export {}
