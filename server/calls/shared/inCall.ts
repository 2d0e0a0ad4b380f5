import type { CallView } from '#common/calls/functions.ts'
import { CALL_SIGNALS, type CallSignals } from '#common/calls/signals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

type Call = RecordOf<'CallSession'>

/** More than ever take part. */
export const all = 1000

/** The records of a call, as the system has them: they lie where its place does. */
export const insideOf = <C extends Pick<Reading, 'systemIn'>>(
  c: C,
  { workspace_id }: { workspace_id: string | null },
) => c.systemIn(workspace_id ?? '') as ReturnType<C['systemIn']>

export async function readCall(c: Pick<Reading, 'get' | 'list'>, callId: string): Promise<CallView> {
  const [call, participants] = await Promise.all([
    c.get('CallSession', callId),
    c.list('CallParticipant', { query: { call_id: callId }, sort: 'created_date', limit: all }),
  ])
  return { call, participants }
}

/** Tells those who are in the call how it stands now. */
export async function tell(c: Changing, call: Call) {
  const words: Parameters<CallSignals['call:changed']>[0] = await readCall(insideOf(c, call), call.id)
  c.say({ channel: CALL_SIGNALS, room: call.id, event: 'call:changed', words })
  return words
}

/** What is known of the caller, who must have joined the call. */
export async function readOwn(c: Changing, call: Call) {
  const query = { call_id: call.id, user_email: c.caller.email, invite_status: 'JOINED' as const }
  const [own] = await insideOf(c, call).list('CallParticipant', { query, limit: 1 })
  if (!own) throw new Refusal(409, 'NOT_IN_CALL', 'Join the call first.')
  return own
}
