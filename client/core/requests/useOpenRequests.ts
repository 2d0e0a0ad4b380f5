import { useMemo, useSyncExternalStore } from 'react'
import { openRequests } from '#client/core/requests/openRequests.ts'

/** All that this person has sent from this browser and that nobody has confirmed, the oldest first. */
export function useOpenRequests() {
  const all = useSyncExternalStore(openRequests.subscribe, openRequests.getSnapshot)
  return useMemo(() => all.filter(({ isSending }) => !isSending), [all])
}
