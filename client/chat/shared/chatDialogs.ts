import { useSyncExternalStore } from 'react'

/** What can be asked about conversations, over any page. */
export type ChatDialog =
  | { asks: 'new message' }
  | { asks: 'new channel'; sectionId?: string }
  | { asks: 'channel settings'; channelId: string }

let dialog: ChatDialog | null = null
const listeners = new Set<() => void>()

/** Opens one of them, in place of another. Null closes it. */
export function showChatDialog(next: ChatDialog | null) {
  dialog = next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const useChatDialog = () => useSyncExternalStore(subscribe, () => dialog)
