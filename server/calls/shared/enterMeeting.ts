import type { RecordOf } from '#common/core/records.ts'
import { join } from '#server/calls/calls.ts'
import { makeCallToken } from '#server/calls/shared/byLink.ts'
import { insideOf, tell } from '#server/calls/shared/inCall.ts'
import { outside } from '#server/core/callers.ts'
import type { Changing } from '#server/core/feature.ts'
import { waitForTurn } from '#server/core/waitForTurn.ts'

/** Lets somebody into the call of a meeting, which begins with the first of them. */
export async function enterMeeting(
  c: Changing,
  meeting: RecordOf<'Meeting'>,
  { account = '', email, name }: { account?: string; email: string; name: string },
) {
  const { id: scope_id, title: scope_label, organizer_email: host_email } = meeting
  const workspace = meeting.workspace_id!
  await waitForTurn(c.queries, `call in ${scope_id}`)
  const inside = insideOf(c, meeting)
  const query = { scope_id, status: 'ACTIVE' as const }
  const [running] = await inside.list('CallSession', { query, limit: 1 })
  const begun = { scope_type: 'MEETING', scope_id, scope_label, host_email, is_video: true, status: 'ACTIVE' } as const
  const call = running ?? (await inside.create('CallSession', begun))
  await waitForTurn(c.queries, `call ${call.id}`)
  await join(c.as({ ...outside(account, email), workspace }), call, { user_name: name })
  const callToken = await makeCallToken(c, { call: call.id, workspace, account, email })
  return { ...(await tell(c, call)), email, callToken }
}
