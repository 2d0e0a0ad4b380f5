/*
 * Makes client calls of the server functions for mailbox setup. The list of connections is kept
 * back from the exports and is read through a hook instead, which asks for the active workspace.
 */
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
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
/**
 * Decides by the kind of entity alone, so a change to a sender challenge concerns the list as much
 * as one to a connection.
 */
const concerns = ({ entity }: EntityChangeEvent) => kinds.includes(entity)
const useConnections = createSharedAnswers((workspace_id: string) => listMailboxConnections({ workspace_id }), concerns)

/** The mailboxes that the person has set up here, or may set up. */
export const useMailboxConnections = () => useConnections(useActiveWorkspaceId())
