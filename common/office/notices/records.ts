declare module '#common/core/records.ts' {
  interface Records {
    /** An official message, which its recipients acknowledge before they go on working. */
    FormalNotice: {
      title: string
      body: string
      audience: 'WORKSPACE' | 'PERSON'
      /** The accounts of those who belonged to the company when it was sent. */
      recipients: string[]
      recipient_count: number
      /** How many of them have acknowledged it. */
      acknowledged: number
      author_name: string
      /** One to a single person is read by them, its author and the owner alone. */
      is_private?: boolean
      member_emails?: string[]
    }
    /** The person has acknowledged a notice. */
    FormalNoticeReceipt: { notice_id: string }
  }
}
export {}
