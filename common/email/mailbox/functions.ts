import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What somebody does with mails for themselves. What it does not name stays as it is. */
export interface MailChange {
  starred?: boolean
  snoozedUntil?: string | null
  muted?: boolean
  /** Joins the labels that the mail has. */
  addLabelId?: string
  /** Takes their place. */
  labelIds?: string[]
}

export const bulkMailMetadata = change<
  (input: { sourceIds: string[]; change: MailChange }) => { items: RecordOf<'MailMetadata'>[] }
>({ isDirect: true })

/** A new label of the person's own, or another name for one. */
export const saveMailLabel =
  change<(input: { connectionId: string; id?: string; name: string }) => RecordOf<'MailLabel'>>()

export const removeMailLabel = change<(input: { id: string }) => { removed: string }>()

/** How much waits for the person. Whoever has snoozed or muted a mail has it out of their sight, and out of these numbers. */
export interface MailCounts {
  /** Unread mails in the inboxes, by mailbox. */
  unread: Record<string, number>
  /** Mails that come back later. */
  snoozed: Record<string, number>
  /** When the next of these comes back. */
  returnsAt?: string
}
export const countMail = read<(input: object) => MailCounts>()
