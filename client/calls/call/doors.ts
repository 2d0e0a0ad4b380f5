import { callActionWithRetry } from '#client/calls/call/callActionWithRetry.ts'
import {
  callAccept,
  callEnd,
  callSay,
  getCall,
  getCallByLink,
  getIceServers,
  getIceServersByLink,
  joinByLink,
  leaveByLink,
  sayByLink,
} from '#client/calls/data.ts'
import type { CallSignalRequests } from '#common/calls/signals.ts'

type Joining = Pick<CallSignalRequests, 'call:join' | 'call:join-by-link'>

/** By which somebody takes part in a call: their account, or the token of a link. */
export interface CallDoor {
  read: () => ReturnType<typeof getCall>
  /** Joins, or comes back. */
  accept: () => ReturnType<typeof callAccept>
  leave: () => Promise<object>
  say: (text: string) => ReturnType<typeof callSay>
  getIceServers: () => ReturnType<typeof getIceServers>
  /** What the browser says at the channel of the call. */
  joining: (workspaceId?: string) => [name: keyof Joining, place: Parameters<Joining[keyof Joining]>[0]]
}

export const openDoor = (callId: string, callToken?: string): CallDoor =>
  callToken
    ? {
        read: () => getCallByLink({ callToken }),
        accept: () => callActionWithRetry(() => joinByLink({ callToken })),
        leave: () => callActionWithRetry(() => leaveByLink({ callToken })),
        say: text => sayByLink({ callToken, text }),
        getIceServers: () => getIceServersByLink({ callToken }),
        joining: () => ['call:join-by-link', { callToken }],
      }
    : {
        read: () => getCall({ callId }),
        accept: () => callActionWithRetry(() => callAccept({ callId })),
        leave: () => callActionWithRetry(() => callEnd({ callId })),
        say: text => callSay({ callId, text }),
        getIceServers: () => getIceServers({}),
        joining: workspaceId => ['call:join', { callId, workspaceId }],
      }
