import { randomUUID } from 'node:crypto'
import { threadIdOf } from '#server/email/shared/threadIdOf.ts'

/** Names a mail before it goes out, for what belongs to a record: it is found there by its conversation. */
export function newThread(connectionId: string, address: string) {
  const messageId = `<${randomUUID()}@${address.split('@').at(-1)}>`
  return { messageId, threadId: threadIdOf(connectionId, { messageId }) }
}
