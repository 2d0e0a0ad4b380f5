import { z } from 'zod'
import { CALL_SIGNALS, REACTIONS } from '#common/calls/signals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { noteAway, noteConnection } from '#server/calls/calls.ts'
import { openByLink } from '#server/calls/shared/byLink.ts'
import { roomOf, roomsOf } from '#server/calls/shared/forGuests.ts'
import { leaveCallAs } from '#server/calls/shared/leaveCallAs.ts'
import { peerSignal } from '#server/calls/shared/peerSignal.ts'
import { anyone, onOwn } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import type { Connection } from '#server/core/live/liveChannels.ts'
import type { Caller } from '#server/core/reach/callers.ts'

const media = z.object({
  micEnabled: z.boolean(),
  cameraEnabled: z.boolean(),
  screenShareEnabled: z.boolean(),
  revision: z.number().int(),
})

/** Tells the others in the call, or one of them, each by the name that they know somebody by. */
function sayIn(
  { room: own = '', say }: Connection,
  event: string,
  words: { email: string; [more: string]: unknown },
  to?: string,
) {
  for (const [room, nameOf] of roomsOf(own)) say(event, { ...words, email: nameOf(words.email) }, to, room)
}

/** Lets those who have joined a call find each other, and passes on what their browsers settle. */
export function serveSignals({ message }: Pick<Registry<Record<never, never>>, 'message'>) {
  const places = new WeakMap<Connection, { call: RecordOf<'CallSession'>; guest?: Caller }>()
  /** `guest`: in whose name they take part who have no account. */
  function enter(connection: Connection, call: RecordOf<'CallSession'>, guest?: Caller) {
    places.set(connection, { call, guest })
    const left = () => {
      const { id: socketId, email } = connection
      sayIn(connection, 'call:peer-left', { socketId, email })
      connection
        .change(c => noteAway(guest ? c.as(guest) : c, call, socketId))
        .catch(error => console.error('Lost who left a call:', error))
    }
    connection.enter(roomOf(call, guest?.email ?? connection.email), left, guest?.email)
  }
  message(
    `${CALL_SIGNALS} call:join`,
    { input: { callId: id, workspaceId: id.optional() }, access: onOwn('CallSession', 'callId', 'VIEW') },
    async (place, connection) =>
      enter(connection, await connection.change(c => noteConnection(c, place, connection.id))),
  )
  message(
    `${CALL_SIGNALS} call:join-by-link`,
    { input: { callToken: id }, access: anyone({ most: 10_000 }) },
    async ({ callToken }, connection) => {
      const { call, caller } = await connection.change(async system => {
        const { c, callId } = await openByLink(system, callToken)
        const { caller } = c
        return { call: await noteConnection(c, { callId, workspaceId: caller.workspace }, connection.id), caller }
      })
      enter(connection, call, caller)
    },
  )
  message(`${CALL_SIGNALS} call:leave`, { input: {}, access: 'inside' }, (_, connection) => {
    const { call, guest } = places.get(connection)!
    const { email } = connection
    return connection.change(c => leaveCallAs(guest ? c.as(guest) : c, call, email))
  })
  message(
    `${CALL_SIGNALS} call:state`,
    { input: { session: id, media, handRaised: z.boolean(), isNew: z.boolean(), to: id.optional() }, access: 'inside' },
    ({ to, ...state }, connection) => {
      const { id: socketId, email } = connection
      sayIn(connection, 'call:peer', { socketId, email, ...state }, to)
    },
  )
  message(`${CALL_SIGNALS} call:signal`, { input: peerSignal, access: 'inside' }, ({ to, ...words }, connection) =>
    sayIn(connection, 'call:signal', { socketId: connection.id, email: connection.email, ...words }, to),
  )
  message(
    `${CALL_SIGNALS} call:reaction`,
    { input: { reaction: z.enum(REACTIONS) }, access: 'inside' },
    ({ reaction }, connection) => {
      const { id: socketId, email } = connection
      sayIn(connection, 'call:reaction', { socketId, email, reaction })
    },
  )
}
