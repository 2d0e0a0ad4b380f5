declare module '#common/core/records.ts' {
  interface Records {
    /** Lets one account accept one version of a quotation, once. Nobody can read the link a second time. */
    PortalQuoteLink: {
      record_id: string
      /** Of the quotation. */
      version: number
      /** The PDF as it was reviewed. It stays as long as this does, whatever becomes of its task. */
      file_url: string
      sha256: string
      /** What the customer knows it by. */
      file_name: string
      /** Who accepts it: their `PortalPrincipal`, and as whom. */
      principal_id: string
      party_name: string
      expires_at: string
      /** ENDED is what ran out, or what the quotation itself has ended, such as by a newer version. */
      state: 'WAITING' | 'ACCEPTED' | 'REVOKED' | 'ENDED'
      accepted_at?: string | null
      /** Stands for all that the customer saw when they accepted it. */
      accepted_review?: string | null
    }
  }
}
export {}
