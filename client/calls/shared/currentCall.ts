import { useSyncExternalStore } from 'react'
import type { CallDoor } from '#client/calls/call/doors.ts'
import type { MediaRoom } from '#client/calls/room/createMediaRoom.ts'
import { createListeners } from '#client/core/createListeners.ts'
import { acquireAppShellHold } from '#client/core/navigation/appShellHolds.ts'
import type { CallView } from '#common/calls/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface CurrentCall {
  /** CALLING: it rings at others. ENTERING: the server has not said yet whether they are in. */
  uiState: 'ENTERING' | 'CALLING' | 'IN_CALL' | 'MINIMIZED'
  isVideo: boolean
  /** Who or what is called. */
  label: string
  /** The person at this device, as the others see them. */
  email?: string
  /** Missing until the server has answered. */
  view?: CallView
  /** Until then, the place that they call or the call that they answer: whoever presses twice wants it once. */
  entering?: string
  room?: MediaRoom
  /** Missing until it is known which call it is. */
  door?: CallDoor
  /** They were let in by a link, and see nothing of where the call belongs. */
  isByLink?: boolean
  /** By which they were let in. */
  callToken?: string
  /** Ends what this device records of it. */
  stopRecording?: () => void
  /** What that is. */
  recording?: RecordOf<'CallRecording'>
  /** When a recording begins that is only announced. */
  recordsAt?: number
  /** When people began to talk. */
  startedAt?: number
}

let current: CurrentCall | null = null
let release: (() => void) | undefined
const listeners = createListeners()

/** Within this time the server hears that somebody has hung up. */
const LEAVING_MS = 30_000
const left = new Map<string, number>()
export const noteLeaving = (callId: string) => void left.set(callId, Date.now())
/** Whether the person has just hung up here. Later they can be in that call again, elsewhere. */
export const hasJustLeft = (callId: string) => Date.now() - (left.get(callId) ?? 0) < LEAVING_MS

/** Where somebody talks, or is about to. */
export const placeOfCall = ({ view, entering }: CurrentCall) => view?.call.scope_id ?? entering

/** The call of this tab. There is only one. */
export const currentCall = {
  get: () => current,
  set(next: CurrentCall | null) {
    current = next
    // The page neither leaves for another app nor loads a new version in the middle of it.
    if (next) release ??= acquireAppShellHold()
    else {
      release?.()
      release = undefined
    }
    listeners.tell()
  },
  subscribe: listeners.subscribe,
}

export const useCurrentCall = () => useSyncExternalStore(currentCall.subscribe, currentCall.get)
