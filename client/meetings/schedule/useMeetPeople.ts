/*
 * Merges the member directories of several workspaces into one list with a single entry per email.
 * The store is made anew when the ids change; React subscribes to all directories through it and
 * reads the merged list as a snapshot.
 */
import { useMemo, useSyncExternalStore } from 'react'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'

/** Somebody who can be invited, with the workspaces in which they are. */
export interface MeetPerson extends MemberDirectoryEntry {
  workspace_ids: string[]
}

/** The people of several workspaces, each of them once. */
export function useMeetPeople(workspaceIds: readonly string[]) {
  // Callers may pass a new array at each render; the joined text changes only with the ids or
  // their order, so the store and its subscriptions last.
  const key = workspaceIds.join()
  const store = useMemo(() => {
    const ids = key.split(',').filter(Boolean)
    const directories = ids.map(id => memberDirectories.open(id))
    let seen: unknown[] = []
    let people: MeetPerson[] = []
    return {
      subscribe: (listener: () => void) => {
        const leave = directories.map(({ subscribe }) => subscribe(listener))
        return () => leave.forEach(stop => stop())
      },
      getSnapshot: () => {
        const lists = directories.map(({ getSnapshot }) => getSnapshot().members)
        // useSyncExternalStore compares snapshots by identity, so a fresh array each time would
        // render without end. The merge runs again only if a directory hands out another list.
        if (lists.length === seen.length && lists.every((list, at) => list === seen[at])) return people
        seen = lists
        const byEmail = new Map<string, MeetPerson>()
        lists.forEach((list, at) => {
          for (const person of list) {
            const known = byEmail.get(person.email)
            // The first workspace to name a person provides the details; later ones only add their
            // id.
            byEmail.set(person.email, {
              ...(known ?? person),
              workspace_ids: [...(known?.workspace_ids ?? []), ids[at]!],
            })
          }
        })
        return (people = [...byEmail.values()])
      },
    }
  }, [key])
  return useSyncExternalStore(store.subscribe, store.getSnapshot)
}
