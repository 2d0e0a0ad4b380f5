import { z } from 'zod'
import { CALL_SIGNALS } from '#common/calls/signals.ts'
import { noteConnection, noteLoss } from '#server/calls/calls.ts'
import { peerSignal } from '#server/calls/shared/peerSignal.ts'
import { on } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'

const id = z.string().min(1).max(200)
const media = z.object({
  micEnabled: z.boolean(),
  cameraEnabled: z.boolean(),
  screenShareEnabled: z.boolean(),
  revision: z.number().int(),
})

/** Lets those who have joined a call find each other, and passes on what their browsers settle. */
export function serveSignals({ message }: Pick<Registry<Record<never, never>>, 'message'>) {
  message(
    `${CALL_SIGNALS} call:join`,
    { input: { callId: id, workspaceId: id.optional() }, access: on('CallSession', 'callId', 'VIEW') },
    async (place, connection) => {
      const call = await connection.change(c => noteConnection(c, place, connection.id))
      connection.enter(call.id, () => {
        const { id: socketId, email } = connection
        connection.say('call:peer-left', { socketId, email })
        connection
          .change(c => noteLoss(c, call, socketId))
          .catch(error => console.error('Lost who left a call:', error))
      })
    },
  )
  message(
    `${CALL_SIGNALS} call:state`,
    { input: { session: id, media, handRaised: z.boolean(), isNew: z.boolean(), to: id.optional() }, access: 'inside' },
    ({ to, ...state }, { id: socketId, email, say }) => say('call:peer', { socketId, email, ...state }, to),
  )
  message(`${CALL_SIGNALS} call:signal`, { input: peerSignal, access: 'inside' }, ({ to, ...words }, connection) =>
    connection.say('call:signal', { socketId: connection.id, email: connection.email, ...words }, to),
  )
  message(
    `${CALL_SIGNALS} call:reaction`,
    { input: { reaction: z.string().max(20) }, access: 'inside' },
    ({ reaction }, { id: socketId, email, say }) => say('call:reaction', { socketId, email, reaction }),
  )
}
