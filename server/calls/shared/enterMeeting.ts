import type { RecordOf } from '#common/core/records.ts'
import { join } from '#server/calls/calls.ts'
import { makeCallToken } from '#server/calls/shared/byLink.ts'
import { forVisitor } from '#server/calls/shared/forGuests.ts'
import { findRunning, insideOf, tell } from '#server/calls/shared/inCall.ts'
import type { Changing } from '#server/core/feature.ts'
import { outside } from '#server/core/reach/callers.ts'

/**
 * Lets somebody into the call of a meeting, which begins with the first of them. `account` may read the meeting: that of its
 * organizer, for a guest.
 */
export async function enterMeeting(
  system: Changing,
  meeting: RecordOf<'Meeting'>,
  { account, email, name }: { account: string; email: string; name: string },
) {
  const { id: scope_id, title: scope_label, organizer_email: host_email } = meeting
  const workspace = meeting.workspace_id ?? ''
  const c = system.as({ ...outside(account, email), workspace })
  const inside = insideOf(c, meeting)
  const running = await findRunning(c, meeting)
  const begun = { scope_type: 'MEETING', scope_id, scope_label, host_email, is_video: true, status: 'ACTIVE' } as const
  const notetaker = meeting.settings?.auto_notes ? host_email : null
  const call = running ?? (await inside.create('CallSession', { ...begun, notetaker }))
  await join(c, call, { user_name: name })
  const callToken = await makeCallToken(c, { call: call.id, workspace, account, email })
  return { ...forVisitor(await tell(c, call), email), email, callToken }
}
