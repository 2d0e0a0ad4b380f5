import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'

export interface QueuedEmail {
  mailboxId: string
  /** Of the outgoing mail. */
  messageId: string
}

const listeners = createListeners()
let queued: QueuedEmail | undefined

/** Shows what has just been queued, which can still be taken back. Without it nothing more. */
export function tellQueuedEmail(email?: QueuedEmail) {
  queued = email
  listeners.tell()
}

export const useQueuedEmail = () => useSyncExternalStore(listeners.subscribe, () => queued)
