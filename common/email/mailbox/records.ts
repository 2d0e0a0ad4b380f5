declare module '#common/core/records.ts' {
  interface Records {
    /**
     * What one person makes of a mail for themselves, also in a shared mailbox. Its id is `metadataId`, and its `created_date` that of
     * the mail: so lists of these have the order of the mails.
     */
    MailMetadata: {
      sourceId: string
      connectionId: string
      starred?: boolean
      /** Until then it is out of the inbox. */
      snoozedUntil?: string | null
      /** It is out of the inbox for good. */
      muted?: boolean
      labelIds?: string[]
    }

    /** A label of one person in one mailbox. */
    MailLabel: {
      connectionId: string
      name: string
    }
  }
}

/** There is one for each mail and person. */
export const metadataId = (sourceId: string, account: string) => `${sourceId}~${account}`

/** So many mails are changed in one go. */
export const MAILS_AT_ONCE = 50
