import type { CallView } from '#common/calls/functions.ts'
import { GUEST } from '#common/calls/guests.ts'
import { CALL_SIGNALS, type CallSignals } from '#common/calls/signals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { notInCall } from '#server/calls/errors.ts'
import { forGuests, roomOf } from '#server/calls/shared/forGuests.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Followed, Reading } from '#server/core/feature.ts'
import { outside } from '#server/core/reach/callers.ts'

type Call = RecordOf<'CallSession'>

/** More than ever take part. */
export const all = 1000

/** The records of a call, as the system has them: they lie where its place does. */
export const insideOf = <C extends Pick<Reading, 'systemIn'>>(
  c: C,
  { workspace_id }: { workspace_id: string | null },
) => c.systemIn(workspace_id ?? '') as ReturnType<C['systemIn']>

/** One change of a call after the other: two people may answer, or leave, in the same moment. */
export const waitForCall = ({ queries }: Pick<Reading, 'queries'>, callId: string) =>
  waitForTurn(queries, `call ${callId}`)

/** The call that runs in a place. Until this transaction is over, it goes on, and nobody else begins one there. */
export async function findRunning(c: Changing, place: { id: string; workspace_id: string | null }) {
  await waitForTurn(c.queries, `call in ${place.id}`)
  const find = async () => {
    const query = { scope_id: place.id, status: ['RINGING' as const, 'ACTIVE' as const] }
    return (await insideOf(c, place).list('CallSession', { query, limit: 1 }))[0]
  }
  const running = await find()
  if (running) await waitForCall(c, running.id)
  return running && find() // the last one may just have left it
}

/**
 * The calls that have changed, or of which somebody's part has. `c` works in the name of somebody who reaches them, since a call
 * may belong to its people alone.
 */
export async function* changedCalls(changes: Followed[], c: Changing) {
  const done = new Set<string>()
  for (const group of groupBy(changes, ({ workspaceId, account = '' }) => `${workspaceId} ${account}`).values()) {
    const { workspaceId: workspace, account } = group[0]!
    const ids = group.flatMap(({ id, parents }) => [id, ...parents]).filter(id => !done.has(id))
    if (!ids.length) continue
    const own = account ? c.as({ ...outside(account, ''), workspace }) : c
    const calls = await own.systemIn(workspace).list('CallSession', { query: { id: [...new Set(ids)] } })
    if (calls.length) for (const id of ids) done.add(id)
    for (const call of calls) yield { c: own, call }
  }
}

export async function readCall(c: Pick<Reading, 'get' | 'list'>, callId: string): Promise<CallView> {
  const [call, participants] = await Promise.all([
    c.get('CallSession', callId),
    c.list('CallParticipant', { query: { call_id: callId }, sort: 'created_date', limit: all }),
  ])
  const left = call.recording_id ? Date.parse(call.recording_from ?? '') - Date.now() : 0
  return { call, participants, meeting: await readMeetingOf(c, call), ...(left > 0 && { recordsInMs: left }) }
}

/** What the organizer lets people do in a call, if it is that of a meeting. */
export async function readMeetingOf(c: Pick<Reading, 'list'>, { scope_type, scope_id }: Call) {
  if (scope_type !== 'MEETING') return
  const [meeting] = await c.list('Meeting', { query: { id: scope_id } })
  const { settings = {}, organizer_email = '' } = meeting ?? {}
  return { settings, organizer_email }
}

/** Everybody in a call hears this, and its guests the same without the addresses of the others. */
export function sayTo<Event extends 'call:changed' | 'call:chat'>(
  c: Pick<Changing, 'say'>,
  call: Call,
  event: Event,
  words: Parameters<CallSignals[Event]>[0],
  guestWords: Parameters<CallSignals[Event]>[0],
  isLastTo?: string,
) {
  c.say({ channel: CALL_SIGNALS, room: roomOf(call, ''), event, words, isLastTo })
  if (call.scope_type === 'MEETING')
    c.say({ channel: CALL_SIGNALS, room: roomOf(call, GUEST), event, words: guestWords, isLastTo })
}

/** Tells those who are in the call how it stands now, and whoever has left it for the last time. */
export async function tell(c: Changing, call: Call, left?: string) {
  const view = await readCall(insideOf(c, call), call.id)
  sayTo(c, call, 'call:changed', view, forGuests(view), left)
  return view
}

/** What is known of the caller, who must have joined the call. */
export async function readOwn(c: Changing, call: Call) {
  const query = { call_id: call.id, user_email: c.caller.email, invite_status: 'JOINED' as const }
  const [own] = await insideOf(c, call).list('CallParticipant', { query, limit: 1 })
  if (!own) throw notInCall()
  return own
}
