/** What a mailbox on a domain of one's own does by itself. Its owner alone changes that. */
export const POLICY_OPERATIONS = [
  'MAILBOX_VACATION_SET',
  'MAILBOX_VACATION_CLEAR',
  'MAILBOX_FORWARD_SET',
  'MAILBOX_FORWARD_CLEAR',
  'QUARANTINE_DISCARD',
  'QUARANTINE_RELEASE',
  'QUARANTINE_SPAM',
  'QUARANTINE_HAM',
] as const
export type PolicyOperation = (typeof POLICY_OPERATIONS)[number]
export type QuarantineAction = Extract<PolicyOperation, `QUARANTINE_${string}`>

/** What such an operation needs to know. */
export interface PolicyFields {
  vacation?: VacationReply
  /** A mailbox elsewhere, to which mail goes on. */
  targetConnectionId?: string
  keepCopy?: boolean
  quarantineId?: string
  /** Of the mail that somebody has looked at. */
  quarantineHash?: string
}

/** What answers for somebody who is away. */
export interface VacationReply {
  from: string
  until: string
  subject: string
  text: string
  /** Only those of `contactEmails` get an answer. */
  contactsOnly: boolean
  contactEmails: string[]
}

export interface MailForwarding {
  targetConnectionId: string
  address: string
  /** Mail stays in the mailbox too. */
  keepCopy: boolean
  /** Until when it is known that the address is theirs. After that all mail stays here. */
  verifiedUntil: string
  /** Its person has heard that it is over. */
  isEndTold?: boolean
}

/** What an operation will do, as its person sees it before they confirm. */
export interface PolicyIntent {
  vacation?: VacationReply
  forwarding?: MailForwarding
  /** In quarantine. */
  mail?: { id: string; subject: string; sender: string }
}

/** Why a mail waits until somebody has looked at it. FORGED: its sender's domain says that it does not come from there. */
export const QUARANTINE_REASONS = ['SPAM', 'FORGED'] as const
export type QuarantineReason = (typeof QUARANTINE_REASONS)[number]
export const MAIL_SORTS = ['SPAM', 'WANTED'] as const
export type MailSort = (typeof MAIL_SORTS)[number]

export const QUARANTINE_DAYS = 30

declare module '#common/core/records.ts' {
  interface Records {
    /** There is one for each mailbox that has needed one, whose id is `policyId`. */
    MailboxPolicy: {
      connectionId: string
      vacation?: VacationReply | null
      /** Since when that stands there: whoever has got an answer before gets this one too. */
      vacationSetAt?: string
      forwarding?: MailForwarding | null
      /** Its owner has heard of all that waited in quarantine by then. */
      toldAt?: string | null
    }

    /** A mail that did not get into its mailbox. */
    QuarantinedMail: {
      connectionId: string
      subject: string
      sender: string
      size: number
      /** How it came, by which it still gets into its mailbox. */
      arrival: object
      reason: QuarantineReason
      /** Nobody could read it, or it brings what acts when it is opened: so it gets no further. */
      restricted: boolean
      /** By which the filter knows it, and what somebody has taught it by them. */
      words: string
      taughtAs?: MailSort | null
    }

    /** Somebody who has got an automatic reply. For some days they get no other. */
    AutomaticReply: { connectionId: string; address: string; repliedAt: string }

    /** A mail from which the filter of a workspace has learnt. */
    MailLesson: {
      /** By which the same mail is known when somebody changes their mind about it. */
      mail: string
      sort: MailSort
      /** The words that stand in it, each once. */
      words: string
    }
  }
}
