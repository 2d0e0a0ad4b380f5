import { change, read } from '#common/core/functions.ts'
import type {
  ComposeContent,
  EmailAttachment,
  EmailDelivery,
  EmailRecipient,
  RecordRecipient,
} from '#common/email/compose/content.ts'

export interface DraftSave {
  draftId: string
  connectionId: string
  /** The revision on which it builds. None if the draft is new. */
  base?: string | null
  writer: string
  turn: number
  /** What has changed since then, or all of a new one. */
  content: Partial<ComposeContent>
}

/** May be sent any number of times: what the same composer has saved last stays. */
export const saveEmailDraft = change<(input: DraftSave) => { revision: string }>({ isDirect: true })

export const discardEmailDraft = change<(input: { draftId: string; revision?: string }) => { draftId: string }>()

/** Exactly what will be sent, and to whom. */
export interface EmailReview {
  sender: { name: string; address: string }
  recipients: EmailRecipient[]
  attachments: Pick<EmailAttachment, 'id' | 'file_name' | 'size'>[]
  delivery: EmailDelivery
  /** Stands for all of it: only this is queued. */
  reviewHash: string
}
export const reviewEmailDraft = read<(input: { draftId: string }) => EmailReview>({ isDirect: true })

export interface QueueEmail {
  draftId: string
  /** Of the review that the person has seen. */
  reviewHash: string
}
/**
 * Sends what was reviewed, once it cannot be taken back any more. Answers the `OutgoingEmail`. Whoever takes it back may send the same
 * again at once: that is no double click.
 */
export const queueEmail = change<(input: QueueEmail) => { id: string }>({ cooldownMs: 0 })

/** Who was to get a mail unseen that its author may not send any more. Only whoever could take it over reads that. */
export const listBlindCopies = read<(input: { outgoing_id: string }) => EmailRecipient[]>({ isDirect: true })

/** To whom a mail about a record can go. `sourceId`: the received mail that it answers. */
export const listRecordRecipients = read<(input: { record_id: string; sourceId?: string }) => RecordRecipient[]>({
  staleIfError: false,
})
