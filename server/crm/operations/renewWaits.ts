import type { Changing, Followed } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findUnanswered, onAllChannels } from '#server/crm/operations/shared/offerReplies.ts'
import { awaitReply, findEnd, stopWaiting } from '#server/crm/operations/shared/replies.ts'

const renew = (record_id: string, c: Changing) => onAllChannels(channel => channel.renew(record_id, c))

/** Whoever was answered otherwise, as by phone, waits nowhere any more. What a message answers its channel knows. */
export async function followSpoken(changes: Followed<'CrmServiceEvent'>[], c: Changing) {
  for (const { id, action, workspaceId } of changes) {
    if (action !== 'created') continue
    const { record_id, kind, message_id } = await c.asSystem.get('CrmServiceEvent', id)
    if (kind === 'RESPONSE_RECORDED' && !message_id) await renew(record_id, c.as(systemOf(workspaceId)))
  }
}

/**
 * Whoever resolves, closes or archives a record has settled what was said about it, until it is open again. What is said about a ticket that
 * was merged into another one goes on there, until somebody takes that back.
 */
export async function followSettled(changes: Followed<'CrmRecord'>[], system: Changing) {
  for (const { id, changed, workspaceId } of changes) {
    if (!(changed.status ?? changed.merged_into ?? changed.archived_at)) continue
    const { from, to } = changed.merged_into ?? {}
    const c = system.as(systemOf(workspaceId))
    if (from) {
      const since = (await findEnd(id, c)) ?? ''
      await onAllChannels(channel => channel.part(id, from, c, since))
      await stopWaiting(c, from)
      const unanswered = await findUnanswered(id, c)
      if (unanswered) await awaitReply(c, id, unanswered)
    }
    if (to) await onAllChannels(channel => channel.merge(id, to, c))
    for (const record_id of [id, ...(to ? [to] : [])]) await renew(record_id, c)
  }
}
