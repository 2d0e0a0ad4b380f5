declare module '#common/core/records.ts' {
  interface Records {
    /** An official message, which its recipients acknowledge before they go on working. It never changes. */
    FormalNotice: {
      title: string
      body: string
      audience: 'WORKSPACE' | 'PERSON'
      /** The accounts of those who belonged to the company when it was sent. */
      recipients: string[]
      recipient_count: number
      author_id: string
      author_name: string
    }
    /** Somebody has acknowledged a notice. */
    FormalNoticeReceipt: { notice_id: string; user_id: string; author_id: string }
  }
}
export {}
