import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { MAIL_OPERATIONS, OPERATION_OUTCOMES } from '#common/email/records.ts'

/** Only "ACKNOWLEDGED" says that the mail server has it so now. */
export interface OperationResult {
  operationId: string
  outcome: (typeof OPERATION_OUTCOMES)[number]
  /** Why it is not. */
  code?: EmailErrorCode
}

export interface MailOperation {
  connection_id: string
  kind: (typeof MAIL_OPERATIONS)[number]
  /** Each mail with the folder in which it was seen. What is no longer there stays as it is. */
  mails: { source_id: string; folder_id: string }[]
  /** For SET_SEEN. */
  seen?: boolean
  /** To which they go otherwise. */
  folder_id?: string
  /** It follows from something else that somebody does, such as reading, and does not stand in the history. */
  is_automatic?: boolean
}

/** Does the same to several mails on the mail server, for all who share the mailbox. */
export const operateRemoteMail = change<
  (input: MailOperation) => OperationResult & { mails: RecordOf<'RetrievedMessage'>[] }
>({
  isDirect: true,
})

/** Adds a folder to a mailbox, or gives the one with this id another name. */
export const operateRemoteFolder =
  change<(input: { connection_id: string; folder_id?: string; name: string }) => OperationResult>()

/** Looks at the mail server what has become of something of which nobody heard the end. It does nothing again. */
export const checkRemoteOperation = change<(input: { operation_id: string }) => OperationResult>()
