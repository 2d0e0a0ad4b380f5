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
  /** That may be over soon: it can be tried again by itself, but not within this time. */
  readonly pauseMs?: number
  constructor(problem: MessageProblem | { said: string }, pauseMs?: number) {
    const isOurs = typeof problem === 'string'
    super(isOurs ? problem : problem.said)
    this.state = isOurs ? 'NOT_SUBMITTED' : 'REJECTED'
    this.pauseMs = pauseMs
  }
}

/**
 * Says for all channels what becomes of a message that a service has not taken: a `NotSent` if that is sure, with a `pauseMs` if it was only
 * away or busy. All else may have arrived, and a person decides.
 */
export function readFailure(error: unknown) {
  if (error instanceof ServiceError && error.outcome === 'WRONG') return new NotSent({ said: error.said })
  if (!(error instanceof ConnectionError)) return error
  if (error.problem !== 'UNAVAILABLE') return new NotSent(error.problem === 'REFUSED' ? 'REFUSED' : 'UNAVAILABLE')
  return new NotSent('UNAVAILABLE', error.cause instanceof ServiceError ? error.cause.pauseMs : 0)
}

const HOUR_MS = 3_600_000
const FIRST_PAUSE_MS = 10_000
const MOST_PAUSE_MS = 300_000

/** When a message is tried again whose service was away or busy: for an hour, after pauses that double. Nothing once that is over. */
export function planNextTry(
  last: RecordOf<'CrmMessage'>['next_try'],
  { now, pauseMs }: { now: number; pauseMs: number },
): RecordOf<'CrmMessage'>['next_try'] {
  const end = last ? Date.parse(last.until) : now + HOUR_MS
  const pause_ms = Math.min(Math.max(2 * (last?.pause_ms ?? 0), FIRST_PAUSE_MS), MOST_PAUSE_MS)
  const at = Math.max(Math.min(now + pause_ms, end), now + pauseMs)
  if (now >= end || at > end) return
  return { at: new Date(at).toISOString(), until: new Date(end).toISOString(), pause_ms }
}

/** The same for one that only waits behind another. */
export const waitBehind = (
  last: RecordOf<'CrmMessage'>['next_try'],
  at: string,
  now: number,
): NonNullable<RecordOf<'CrmMessage'>['next_try']> => ({
  at,
  until: last?.until ?? new Date(now + HOUR_MS).toISOString(),
  pause_ms: last?.pause_ms ?? 0,
})
