import type { RecordOf } from '#common/core/records.ts'

/**
 * Where people write to each other who are in a call. Whoever was called into a talk between two people may not open their
 * conversation: then they have that of the call itself.
 */
export const conversationOf = (call?: RecordOf<'CallSession'>) =>
  call?.scope_type === 'CHAT_CHANNEL' && (call.member_emails?.length ?? 0) <= 2 ? call.scope_id : undefined
