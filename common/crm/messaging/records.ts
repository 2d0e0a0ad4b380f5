declare module '#common/core/records.ts' {
  interface Records {
    /** Whether a customer may open requests of their own, and who gets them. */
    PortalIntakePolicy: {
      customer_id: string
      /** For support requests. */
      queue_id?: string | null
      owner_email: string
      enabled: boolean
      /** They may also tell of others, who become leads of the same owner. */
      referrals?: boolean
    }
  }
}
export {}
