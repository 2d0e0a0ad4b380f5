import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'

/** How much is new for the person, in all their workspaces. */
export interface ShellCounts {
  inbox: number
  /** Conversations whose badge is red. */
  chat: number
  /** Threads with new replies. */
  replies: number
  /** Invitations to meetings that wait for an answer. */
  meetings: number
}

let counts: ShellCounts = { inbox: 0, chat: 0, replies: 0, meetings: 0 }
const listeners = createListeners()

/** Whoever counts something says here what it is now. The rail, the tabs and the launcher follow. */
export function setShellCounts(change: Partial<ShellCounts>) {
  const next = { ...counts, ...change }
  if (Object.entries(next).every(([name, count]) => count === counts[name as keyof ShellCounts])) return
  counts = next
  listeners.tell()
}

export const useShellCounts = () => useSyncExternalStore(listeners.subscribe, () => counts)
