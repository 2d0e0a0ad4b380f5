import type { listOwnCalls as listOwn } from '#common/calls/functions.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import { readCall } from '#server/calls/shared/inCall.ts'
import type { Reading } from '#server/core/feature.ts'

/** In which calls the caller is right now, in whichever workspace, tab and device. */
export async function listOwnCalls({ everywhere, caller }: Reading): Promise<AnswerOf<typeof listOwn>> {
  const joined = { user_email: caller.email, invite_status: 'JOINED' as const }
  const known = await everywhere.list('CallParticipant', { query: joined, sort: '-created_date', limit: 20 })
  // Whoever has closed the page is missed only after a while.
  const own = known.filter(({ connection_id, is_away }) => connection_id && !is_away)
  const running = { id: own.map(({ call_id }) => call_id), status: ['RINGING' as const, 'ACTIVE' as const] }
  const calls = own.length ? await everywhere.list('CallSession', { query: running }) : []
  return { calls: await Promise.all(calls.map(({ id }) => readCall(everywhere, id))) }
}
