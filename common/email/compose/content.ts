export const recipientRoles = ['TO', 'CC', 'BCC'] as const
export type RecipientRole = (typeof recipientRoles)[number]

/** Somebody to whom a mail goes, with the address as it was typed. */
export interface EmailRecipient {
  role: RecipientRole
  address: string
  name?: string
}

/** When a mail goes out: after some seconds in which it can be taken back, or at an instant that was chosen in a time zone. */
export type EmailDelivery = { mode: 'NOW'; undoSeconds: number } | { mode: 'SCHEDULED'; at: string; timeZone: string }

/** An ordinary stored file, or one that came with a received mail and goes out with this one. */
export interface EmailAttachment {
  id: string
  file_name: string
  file_type: string
  size: number
  file_url?: string
  source?: { sourceId: string; index: number }
  /** It stands among the words, as `<img src="cid:…">`. One that is not there any more is not sent. */
  content_id?: string
}

/** What the mail says that somebody answers or passes on. It stands below their own words. */
export interface EmailQuote {
  /** Who has written it, and when, as the recipients read it. */
  title: string
  html: string
  text: string
}

/** For what somebody writes to a customer without being asked: that needs their consent. */
export const EMAIL_PURPOSES = ['SERVICE', 'MARKETING'] as const
export type EmailPurpose = (typeof EMAIL_PURPOSES)[number]

/** The record of a customer, such as a deal, to which a mail belongs. It goes only to those who have to do with that. */
export interface EmailAbout {
  record_id: string
  purpose: EmailPurpose
  /** It asks for something: until an answer has come, the customer does not wait for us. */
  asks_reply?: boolean
  /** The received mail that it answers: who has that needs no consent for an answer. */
  source_id?: string
}

/** An address to which such a mail can go, and whose it is. */
export interface RecordRecipient {
  customer_id: string
  name: string
  address: string
  /** Of a number: as it is written alike everywhere. */
  contact_key?: string
  /** The purposes to which they have consented. */
  permitted: EmailPurpose[]
  /** Those of which they have said that they want no more. Without "SERVICE" they get no mail at all, not even an answer. */
  refused?: EmailPurpose[]
  /** It is not certain any more that they have to do with it. */
  needsReview?: boolean
  /** They have written the mail that is answered, or got it too. */
  isAnswered?: boolean
}

/** Whether somebody has said that they want no such mail, or none at all. */
export const refusesEmail = ({ refused = [] }: Pick<RecordRecipient, 'refused'>, purpose: EmailPurpose) =>
  refused.includes('SERVICE') || refused.includes(purpose)

/** Answers need no consent. */
export const mayGetEmail = ({ permitted, refused, needsReview, isAnswered }: RecordRecipient, purpose: EmailPurpose) =>
  !refused?.includes('SERVICE') && (isAnswered || (permitted.includes(purpose) && !needsReview))

/** All that people write and choose in one mail. */
export interface ComposeContent {
  /** An approved alias of the mailbox, from which it goes out. */
  from?: string | null
  subject: string
  /** As plain text, also where there is `html`. */
  text: string
  html?: string | null
  recipients: EmailRecipient[]
  attachments: EmailAttachment[]
  delivery?: EmailDelivery | null
  /** The received mail that it answers. */
  reply?: { sourceId: string; mode: 'SINGLE' | 'ALL' } | null
  /** The received mail that it passes on. */
  forward?: { sourceId: string } | null
  quote?: EmailQuote | null
  about?: EmailAbout | null
  /** A mail whose author may not send it any more, or that may not have left: it goes out in the place of that. */
  in_place_of?: string | null
}

// What one mail can hold.
export const MOST_RECIPIENTS = 20
export const MOST_ATTACHMENTS = 10
/** Its words and the decoded files together. */
export const MOST_EMAIL_BYTES = 7 * 2 ** 20
export const MOST_SUBJECT_CHARS = 998
export const MOST_TEXT_CHARS = 100_000
export const MOST_HTML_CHARS = 262_144
