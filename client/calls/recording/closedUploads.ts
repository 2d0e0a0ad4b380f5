import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'

let closed: readonly string[] = []
const listeners = createListeners()

/** Recordings on their way, by their ids, whose status the person has closed. It opens again from the notifications. */
export const useClosedUploads = () => useSyncExternalStore(listeners.subscribe, () => closed)

export function closeUploads(ids: readonly string[]) {
  closed = ids
  listeners.tell()
}
