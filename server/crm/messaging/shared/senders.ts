import type { RecordOf } from '#common/core/records.ts'
import type { MessageProblem } from '#common/crm/messaging/conversations/problems.ts'
import type { ConversationChannel, MessageState } from '#common/crm/messaging/conversations/records.ts'
import { ConnectionError } from '#server/connections/shared/connections.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { ServiceError } from '#server/core/outside/askService.ts'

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
type Check = (sending: Sending, c: Changing) => Promise<MessageProblem | undefined>

type Send = (sending: Sending, work: Pick<Working, 'change' | 'signal'>) => Promise<Sent>

const senders = new Map<ConversationChannel, { send: Send; check?: Check }>()

/**
 * Says how messages leave on a channel: `offerSender('SMS', async ({ conversation, message }) => …)`, in a `feature.ts`. It is
 * called once for each message, and never again: whatever it throws but `NotSent` may have arrived. On a channel without one, people
 * fetch for themselves what was written to them.
 */
export const offerSender = (channel: ConversationChannel, send: Send, check?: Check) =>
  void senders.set(channel, { send, check })

export const senderOf = (channel: ConversationChannel) => senders.get(channel)

/** The provider has surely not taken a message. With `said` it has looked at it, and refuses it in these words. */
export class NotSent extends Error {
  readonly state: Extract<MessageState, 'REJECTED' | 'NOT_SUBMITTED'>
  constructor(problem: MessageProblem | { said: string }) {
    const isOurs = typeof problem === 'string'
    super(isOurs ? problem : problem.said)
    this.state = isOurs ? 'NOT_SUBMITTED' : 'REJECTED'
  }
}

/** What went wrong at a service, as a `NotSent` if that has surely not taken the message. */
export function readFailure(error: unknown) {
  if (error instanceof ServiceError && error.outcome === 'WRONG') return new NotSent({ said: error.said })
  // Nobody was asked, or nobody was there.
  if (error instanceof ConnectionError) return new NotSent(error.problem === 'REFUSED' ? 'REFUSED' : 'UNAVAILABLE')
  return error
}
