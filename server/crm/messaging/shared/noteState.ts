import { cutText } from '#common/core/text/cutText.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { externalId } from '#server/crm/messaging/shared/messageArrived.ts'

type Which = { workspace: string } & ({ message_id: string } | { channel_id: string; external_id: string })

/** A message goes on from one of these to a later one alone: confirmations come in any order, and more than once. */
const steps: Record<MessageState, number> = {
  QUEUED: 0,
  SUBMITTING: 1,
  UNKNOWN: 2,
  ACCEPTED: 3,
  NOT_SUBMITTED: 4,
  CANCELLED: 4,
  REJECTED: 4,
  UNDELIVERABLE: 4,
  DELIVERED: 5,
}

/**
 * Notes how far a message has come, as its provider or its reader says it. False if there is none: a provider may confirm one before it has
 * answered us.
 */
export async function noteState(
  caller: Changing,
  which: Which,
  state: MessageState,
  { problem, external_id }: { problem?: string; external_id?: string } = {},
) {
  const c = caller.systemIn(which.workspace)
  const query =
    'message_id' in which
      ? { id: which.message_id }
      : { external_id: externalId({ id: which.channel_id }, which.external_id) }
  const [found] = await c.list('CrmMessage', { query, limit: 1 })
  if (!found) return false
  const { channel_id } = found.from ?? (await c.get('CrmConversation', found.conversation_id))
  const known = external_id && externalId({ id: channel_id ?? '' }, external_id)
  await c.update('CrmMessage', found.id, message => ({
    ...(known && { external_id: known }),
    // Somebody has found out something else meanwhile: that is for people again.
    ...(known && message.reviews?.length && known !== message.external_id && { state: 'UNKNOWN' as const }),
    ...(steps[state] > steps[message.state] && { state, problem: problem ? cutText(problem, 500) : null }),
  }))
  return true
}
