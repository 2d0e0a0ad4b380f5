import { change } from '#common/core/functions.ts'
import type { OperationResult } from '#common/email/actions/functions.ts'
import type { SubmittedActionKind, SubmittedLocation } from '#common/email/records.ts'

/** Puts a copy of a sent mail into a folder of the mail server. The mail is not sent again. */
export const copySentMail = change<(input: { outgoing_id: string; folder_id: string }) => OperationResult>()

export interface SubmittedAction {
  outgoing_id: string
  location_id: string
  kind: SubmittedActionKind
  /** For SET_SUBMITTED_SEEN. */
  seen?: boolean
  /** To which it goes otherwise. */
  folder_id?: string
}
/** Moves, copies or marks one copy of a sent mail, for all who share the mailbox. */
export const operateSubmittedLocation = change<(input: SubmittedAction) => OperationResult>()

/**
 * Looks whether a copy of a sent mail is still there, with the very bytes that were sent: also if its folder has got another name
 * since. What is gone is listed no more.
 */
export const checkSubmittedLocation =
  change<(input: { outgoing_id: string; location_id: string }) => { location: SubmittedLocation | null }>()
