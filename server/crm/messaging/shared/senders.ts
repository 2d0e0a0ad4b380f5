import type { RecordOf } from '#common/core/records.ts'
import type { ConversationChannel, MessageState } from '#common/crm/messaging/conversations/records.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'

export interface Sending {
  workspace: string
  conversation: RecordOf<'CrmConversation'>
  message: RecordOf<'CrmMessage'>
}

/** What came of it at once. */
export interface Sent {
  state?: Extract<MessageState, 'ACCEPTED' | 'DELIVERED'>
  external_id?: string
}

/** Looks once more, right before a message leaves, whether it still may. Answers why not. */
type Check = (sending: Sending, c: Changing) => Promise<string | undefined>

type Send = (sending: Sending, work: Pick<Working, 'change' | 'signal'>) => Promise<Sent>

const senders = new Map<ConversationChannel, { send: Send; check?: Check }>()

/**
 * Says how messages leave on a channel: `offerSender('SMS', async ({ conversation, message }) => …)`, in a file `offerToConversations.ts`. It is
 * called once for each message, and never again: whatever it throws but `NotSent` may have arrived. On a channel without one, people
 * fetch for themselves what was written to them.
 */
export const offerSender = (channel: ConversationChannel, send: Send, check?: Check) =>
  void senders.set(channel, { send, check })

export const senderOf = (channel: ConversationChannel) => senders.get(channel)

/** The provider has surely not taken a message. `REJECTED`: it has looked at it, and refuses it. */
export class NotSent extends Error {
  state: Extract<MessageState, 'REJECTED' | 'NOT_SUBMITTED'>
  constructor(problem: string, state: NotSent['state'] = 'NOT_SUBMITTED') {
    super(problem)
    this.state = state
  }
}
