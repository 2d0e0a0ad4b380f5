import { currentCall } from '#client/calls/shared/currentCall.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { CallScope } from '#common/calls/records.ts'

/** With what somebody begins. */
export interface Sending {
  microphone?: boolean
  camera?: boolean
}

export interface CallStart {
  scopeType: CallScope
  scopeId: string
  /** Who or what is called, as it shows to all. */
  label: string
  isVideo: boolean
  /** By e-mail. */
  invitees: string[]
  sending?: Sending
  /** They go on with what they have before them, and the call stands in a corner. */
  isSmall?: boolean
  /** Says so instead of a notice. */
  onFailed?: (problem: unknown) => void
}

/** Calls people from anywhere. What it takes loads only then. */
export const startCall = async (start: CallStart) => (await import('#client/calls/call/calls.ts')).start(start)

/** Leaves the call of this tab. */
export const leaveCall = async () => (await import('#client/calls/call/calls.ts')).hangUp()

/** Ends a call that was begun in the person's name, and that they do not want after all. */
export const giveUpCall = async (callId: string) => {
  const { callEnd } = await import('#client/calls/data.ts')
  await callEnd({ callId }).catch(() => {}) // nobody stays in it
}

/** Joins a call that runs. */
export async function joinCall(callId: string, how: { label: string; camera: boolean }) {
  const { answer, maximize } = await import('#client/calls/call/calls.ts')
  if (currentCall.get()?.view?.call.id === callId) maximize()
  else await answer(callId, how)
}

const openCallLobby = createDialog<CallStart & { problem?: unknown }>(() => import('#client/calls/lobby/CallLobby.tsx'))

/** Where people come and go as they like, they look first at how the others will see them. `problem`: why they are not in yet. */
export async function enterCall(start: CallStart, problem?: unknown) {
  if (currentCall.get()?.view?.call.scope_id !== start.scopeId) return openCallLobby({ ...start, problem })
  const { maximize } = await import('#client/calls/call/calls.ts')
  maximize()
}

/** In a channel nobody is rung up. */
export const startChannelCall = (channelId: string, label: string, how: Pick<CallStart, 'isSmall'> = {}) =>
  enterCall({ ...how, scopeType: 'CHAT_CHANNEL', scopeId: channelId, label, isVideo: false, invitees: [] })
