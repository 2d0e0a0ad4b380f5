import { useState, useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/receiving/functions.ts'

export const { fetchMail, readReceiveStatus, saveReceiveSettings } = callable(functions, {})

/** How it goes with receiving a mailbox, for as long as a screen shows it. */
export function useReceiveStatus(mailboxId: string) {
  const [live] = useState(() =>
    createLiveAnswer(
      () => readReceiveStatus({ connection_id: mailboxId, __fresh: true }),
      ({ entity }) => entity === 'MailboxReceiving' || entity === 'MailboxConnection',
    ),
  )
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}
