import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { MailAddress } from '#common/email/records.ts'

/** A file that came with a mail. Its bytes lie in the mail itself. */
export interface MailAttachment {
  /** Its place in the mail, by which it is fetched. */
  index: number
  filename: string
  contentType: string
  /** In bytes. */
  size: number
  /** It could act on the device of whoever opens it, and is not handed out. */
  blocked: boolean
  available?: boolean
  canDownload?: boolean
  contentId?: string
  /** The words of the mail show it under this id. */
  inlineContentId?: string
}

/** AUTOMATIC: from a mailing list or a machine. */
export type MailOrigin = 'PERSON_CANDIDATE' | 'DELIVERY_REPORT' | 'AUTOMATIC'

/** What a mail says, as it was read when it came. Nothing of it can be trusted: strangers have written it. */
export interface ParsedMail {
  subject: string
  from: MailAddress[]
  to: MailAddress[]
  cc: MailAddress[]
  replyTo: MailAddress[]
  origin: MailOrigin
  /** What somebody should look at before they trust the mail or its files. */
  review: string[]
  html?: string
  text?: string
  /** The pictures that its words take from elsewhere, as whole addresses (`URL.href`). One is fetched by its place in this list. */
  externalImages?: string[]
  attachments: MailAttachment[]
}

/** A mail as readers get it. */
export interface OriginalMail {
  id: string
  connectionId: string
  /** The same for all mails of a conversation. */
  threadId: string
  /** The same that lists show. */
  date?: string | null
  /** Where the original lies, as an .eml file. */
  file?: string | null
  /** Why somebody has to look at it first: then there may be no `parsed`. */
  reviewCode?: EmailErrorCode | null
  parsed?: ParsedMail
}

/** Names can hold commas and more, so each address has a dot of its own before it. */
export const formatAddressList = (addresses: readonly MailAddress[] | undefined) =>
  (addresses ?? []).map(({ name, address }) => (name ? `${name} · ${address}` : address)).join(', ')
