declare module '#common/core/records.ts' {
  interface Records {
    /** An official message, which its recipients acknowledge before they go on working. */
    FormalNotice: {
      title: string
      body: string
      audience: 'WORKSPACE' | 'PERSON'
      /** How many belonged to the company when it was sent, and how many of them have acknowledged it. */
      recipients: number
      acknowledged: number
      author_name: string
      /** One to a single person is read by them, its author and the owner alone. */
      is_private?: boolean
      member_emails?: string[]
    }
    /** The copy of a recipient, which nobody else sees. */
    FormalNoticeReceipt: { notice_id: string; is_acknowledged: boolean }
  }
}
export {}
