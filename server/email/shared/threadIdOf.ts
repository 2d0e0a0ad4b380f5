import { hash } from 'node:crypto'
import { messageThreadKey } from '#common/email/threadKey.ts'

/** By which all mails of a conversation are found within a mailbox. `otherwise` stands for one that belongs to none. */
export const threadIdOf = (connectionId: string, mail: Parameters<typeof messageThreadKey>[0], otherwise = '') =>
  `${connectionId} ${hash('sha256', messageThreadKey(mail) || otherwise, 'base64url')}`
