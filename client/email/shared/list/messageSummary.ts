import { textIn } from '#client/email/shared/list/copy.ts'
import type { Tone } from '#client/ui/theme/tones.ts'
import type { Records, RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { readMailDate } from '#common/email/read/dateOfMail.ts'
import type { MessageLocation } from '#common/email/records.ts'

/** What one row of a list of mails shows. */
export interface MessageSummary {
  /** The sender, or those to whom a sent one goes. */
  name: string
  address: string
  subject: string
  /** How it begins. */
  snippet: string
  date: string | null
  /** What the date is of: the mail itself, or when it was received or written here. */
  dateKind: 'MESSAGE' | 'RETRIEVED' | 'CREATED' | 'UNKNOWN'
  /** Null where nobody reads it, as of a sent one. */
  read: 'READ' | 'UNREAD' | 'UNKNOWN' | null
  attachments: number
  needsReview: boolean
  /** How far a sent one is, and whether that is as it should be. */
  stateLabel?: string
  stateTone?: Tone
}

const SNIPPET = 180

const shorten = (text: string) => text.replace(/\s+/g, ' ').trim().slice(0, SNIPPET)

interface Received extends Pick<RecordOf<'RetrievedMessage'>, 'parsed' | 'locations' | 'reviewCode' | 'created_date'> {
  /** The copy that a list shows. */
  location?: Pick<MessageLocation, 'seen'>
}

/** A mail that was received. If no copy is meant, one that is read is enough. */
export function summarizeOriginalMessage(
  { parsed, locations, location, reviewCode, created_date }: Received,
  language?: Language,
): MessageSummary {
  const copies = location ? [location] : locations
  const t = textIn(language)
  const [sender] = parsed.from
  const written = readMailDate(parsed.date)
  const date = written ?? readMailDate(created_date)
  return {
    name: sender?.name.trim() || sender?.address.trim() || t('Unknown sender'),
    address: sender?.address ?? '',
    subject: parsed.subject.trim() || t('No subject'),
    snippet: shorten(parsed.text),
    date,
    dateKind: written ? 'MESSAGE' : date ? 'RETRIEVED' : 'UNKNOWN',
    read: copies.length ? (copies.some(({ seen }) => seen) ? 'READ' : 'UNREAD') : 'UNKNOWN',
    attachments: parsed.attachments.filter(({ inline }) => !inline).length,
    needsReview: !!reviewCode || parsed.review.length > 0,
  }
}

/** A mail in the folder for sent ones: all of these come from the same person. */
export function summarizeSentCopy(mail: Received, language?: Language): MessageSummary {
  const summary = summarizeOriginalMessage(mail, language)
  const { to, cc } = mail.parsed
  return {
    ...summary,
    name: [...to, ...cc].map(({ name, address }) => name.trim() || address).join(', ') || summary.name,
  }
}

type Outgoing = Pick<Records['OutgoingEmail'], 'recipients' | 'subject' | 'text' | 'snippet' | 'attachments'> & {
  created_date: string
}

/** A mail that somebody here has written. */
export function summarizeOutgoingMessage(
  { recipients, subject, text = '', snippet = text, attachments, created_date }: Outgoing,
  language?: Language,
): MessageSummary {
  const t = textIn(language)
  const addresses = recipients.flatMap(({ role, address }) => (role !== 'BCC' && address ? address : []))
  return {
    name: addresses.join(', ') || t('Recipients'),
    address: '',
    subject: subject.trim() || t('No subject'),
    snippet: shorten(snippet),
    date: readMailDate(created_date),
    dateKind: 'CREATED',
    read: null,
    attachments: attachments.filter(({ inline }) => !inline).length,
    needsReview: false,
  }
}
