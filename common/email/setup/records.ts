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

/** For how long somebody who has shown that an address is theirs may send from it. */
export const SENDER_DAYS = 180
export const SENDER_CODE = /^[\w-]{32}$/
export const SENDER_ATTEMPTS = 5

/** For how long an approved alias holds. */
export const ALIAS_DAYS = 7
export const isActiveAlias = ({ state, expiresAt }: { state: string; expiresAt: string }, now: number) =>
  state === 'ACTIVE' && Date.parse(expiresAt) > now

/** A code on its way to the address of a mailbox. */
export interface SenderChallenge {
  /** SUBMITTING: to be sent. ACCEPTED: a mail server has taken it. UNKNOWN: none has, as far as we know. */
  state: 'SUBMITTING' | 'ACCEPTED' | 'UNKNOWN'
  expiresAt: string
  attemptsLeft: number
}

declare module '#common/core/records.ts' {
  interface Records {
    MailSettings: Partial<MailPreferences>
    /** Another address from which people may write in this mailbox: its provider has accepted it, and somebody has approved that. */
    SendingAlias: { connectionId: string; address: string; state: 'ACTIVE' | 'REVOKED'; expiresAt: string }
    /** There is one for each mailbox, whose id is `challengeId`. */
    MailSenderChallenge: SenderChallenge & { connectionId: string }
  }
}
