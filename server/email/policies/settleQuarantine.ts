/*
 * Settles the news about a mailbox's quarantine once its last mail is gone, so call it after the
 * removal, in the same change.
 */
import type { Changing } from '#server/core/feature.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

/**
 * Telling and settling must use this same group, or the news stays open.
 */
export const newsOfQuarantine = (connectionId: string) => `quarantine ${connectionId}`

/** Once nothing waits there any more, nobody need look. */
export async function settleQuarantine(c: Changing, connectionId: string) {
  const waiting = await c.asSystem.list('QuarantinedMail', { query: { connectionId }, projection: 'row', limit: 1 })
  if (!waiting.length) await settleForAll(c, [newsOfQuarantine(connectionId)])
}
