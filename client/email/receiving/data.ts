import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import * as functions from '#common/email/receiving/functions.ts'

export const { fetchMail, readReceiveStatus, saveReceiveSettings } = callable(functions, {})

/** How it goes with receiving a mailbox, for as long as a screen shows it. */
export const useReceiveStatus = (mailboxId: string) =>
  useAnswer(
    () => readReceiveStatus({ connection_id: mailboxId, __fresh: true }),
    ({ entity }) => entity === 'MailboxReceiving' || entity === 'MailboxConnection',
  )
