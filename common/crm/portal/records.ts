/** What customers get to see on their page, or get from there. */
export type GivenToCustomer = 'PAGE' | 'TICKET' | 'QUOTATION' | 'FILE' | 'SURVEY'

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    GIVEN_TO_CUSTOMER: { what: GivenToCustomer; name: string }
    PORTAL_JOINED: { name: string }
  }
}
declare module '#common/core/records.ts' {
  interface Records {
    /** Lets the account with this address open the page of a customer. */
    PortalInvite: {
      customer_id: string
      /** What the person calls the page by which they know the workspace, such as their company. */
      label: string
      email: string
      /** These are instants. */
      expires_at: string
      consumed_at?: string | null
      revoked_at?: string | null
    }
    /** An account that has joined, and follows there what is shared with it. */
    PortalPrincipal: {
      customer_id: string
      invite_id: string
      account_id: string
      label: string
      email: string
      revoked_at?: string | null
    }
  }
}
