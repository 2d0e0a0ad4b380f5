export const UNDO_SECONDS = [0, 5, 10, 20, 30] as const

/** How somebody reads and writes mail in a workspace, in all mailboxes there. */
export interface MailPreferences {
  /** Whether pictures that lie elsewhere are offered, or never shown. Their sender learns of the reading by them. */
  externalImages: 'ASK' | 'BLOCK'
  /** Which answer comes first. */
  defaultReply: 'SINGLE' | 'ALL'
  markReadOnOpen: boolean
  density: 'COMFORTABLE' | 'COMPACT'
  /** For how long a mail can be taken back after sending. */
  undoSeconds: (typeof UNDO_SECONDS)[number]
}

/** What holds until somebody changes it. */
export const usualMailSettings: MailPreferences = {
  externalImages: 'ASK',
  defaultReply: 'SINGLE',
  markReadOnOpen: true,
  density: 'COMFORTABLE',
  undoSeconds: 10,
}

declare module '#common/core/records.ts' {
  interface Records {
    MailSettings: Partial<MailPreferences>
  }
}
