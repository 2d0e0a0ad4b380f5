declare module '#common/core/records.ts' {
  interface Records {
    /** A customer has told of somebody who may need something too. What has become of it says the lead. */
    PortalReferral: {
      /** The lead. */
      record_id: string
      /** Who has proposed it, and for which customer. */
      principal_id: string
      customer_id: string
      /** As they have called the person. */
      name: string
    }
  }
}
export {}
