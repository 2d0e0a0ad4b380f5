import { useSyncExternalStore } from 'react'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'

/** Somebody who can be invited, with the workspaces in which they are. */
export interface MeetPerson extends MemberDirectoryEntry {
  workspace_ids: string[]
}

function openPeople(workspaceIds: readonly string[]) {
  const directories = workspaceIds.map(id => memberDirectories.open(id))
  let seen: unknown[] = []
  let people: MeetPerson[] = []
  return {
    subscribe: (listener: () => void) => {
      const leave = directories.map(({ subscribe }) => subscribe(listener))
      return () => leave.forEach(stop => stop())
    },
    getSnapshot: () => {
      const lists = directories.map(({ getSnapshot }) => getSnapshot().members)
      if (lists.length === seen.length && lists.every((list, at) => list === seen[at])) return people
      seen = lists
      const byEmail = new Map<string, MeetPerson>()
      lists.forEach((list, at) => {
        for (const person of list) {
          const known = byEmail.get(person.email)
          byEmail.set(person.email, {
            ...(known ?? person),
            workspace_ids: [...(known?.workspace_ids ?? []), workspaceIds[at]!],
          })
        }
      })
      return (people = [...byEmail.values()])
    },
  }
}

/** Worked out once for all who show them, such as each row of a list. */
const opened = new Map<string, ReturnType<typeof openPeople>>()
registerAccountCleanup(() => opened.clear())

/** The people of all workspaces of the person, each of them once. */
export function useMeetPeople() {
  const ids = (useShellContext()?.workspaces ?? []).map(({ id }) => id)
  const key = ids.join()
  const people = opened.get(key) ?? openPeople(ids)
  opened.set(key, people)
  return useSyncExternalStore(people.subscribe, people.getSnapshot)
}
