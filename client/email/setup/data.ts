import { useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { followWorkspace } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import * as functions from '#common/email/setup/functions.ts'

const { listMailboxConnections, ...calls } = callable(functions, {})
export const {
  approveAlias,
  confirmSender,
  disconnectMailboxConnection,
  finishMailSignIn,
  readAliasOptions,
  requestSender,
  saveMailboxConnection,
  startMailSignIn,
  verifyMailboxConnection,
  withdrawAlias,
} = calls

const kinds = ['MailboxConnection', 'MailboxReceiving', 'MailSenderChallenge']
const concerns = ({ entity }: EntityChangeEvent) => kinds.includes(entity)
const answers = createSharedAnswers(workspace_id => listMailboxConnections({ workspace_id }), concerns)

/** The mailboxes that the person has set up here, or may set up. */
export function useMailboxConnections() {
  const live = answers(useSyncExternalStore(followWorkspace, getActiveWorkspaceId))
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}
