import { type DetailOf, type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { readCachedUser } from '#client/core/session/sessionUser.ts'
import { type LoadedDirectory, loadMemberDirectory } from '#client/ui/people/loadMemberDirectory.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { Kind } from '#common/core/records.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'

export interface DirectoryState extends LoadedDirectory {
  isLoading: boolean
  /** Nobody could be loaded. An older list stays, and is better than none. */
  error: Error | null
}

const nobody: DirectoryState = {
  members: [],
  colleagues: [],
  everybody: [],
  teams: [],
  isLoading: true,
  error: null,
}
export const noDirectory: DirectoryState = { ...nobody, isLoading: false }

/** What a change to one of these may say of people. */
const kinds: Kind[] = ['User', 'WorkspaceMembership', 'Team', 'Role']
/** Many things are often changed in one go. */
const GATHER_MS = 50

interface Directory {
  getSnapshot: () => DirectoryState
  subscribe: (listener: () => void) => () => void
  /** Reads it again: now, if somebody shows it, or else when somebody does. */
  refresh: () => void
  take: (members: MemberDirectoryEntry[]) => void
}

type Load = (workspaceId: string, fresh: boolean) => Promise<LoadedDirectory>

/** The people of each workspace, once for all who show them, and in step with what changes. */
export function createMemberDirectories(load: Load) {
  const directories = new Map<string, Directory>()

  function createDirectory(workspaceId: string): Directory {
    const listeners = new Set<() => void>()
    let state = nobody
    let isStale = true
    let newest = 0
    let timer: ReturnType<typeof setTimeout> | undefined

    function show(next: Partial<DirectoryState>) {
      state = { ...state, ...next }
      for (const listener of listeners) listener()
    }

    async function read(fresh: boolean) {
      const number = ++newest
      isStale = false
      try {
        const loaded = await load(workspaceId, fresh)
        if (number === newest) show({ ...loaded, isLoading: false, error: null })
      } catch (error) {
        if (number !== newest) return
        isStale = true
        show({ isLoading: false, error: error as Error })
      }
    }

    return {
      getSnapshot: () => state,
      subscribe(listener: () => void) {
        listeners.add(listener)
        if (isStale) void read(state !== nobody)
        return () => void listeners.delete(listener)
      },
      refresh() {
        isStale = true
        clearTimeout(timer)
        if (listeners.size) timer = setTimeout(read, GATHER_MS, true)
      },
      take(members: MemberDirectoryEntry[]) {
        newest++
        isStale = false
        show({ members, colleagues: members, everybody: members, isLoading: false, error: null })
      },
    }
  }

  function open(workspaceId: string) {
    const directory = directories.get(workspaceId) ?? createDirectory(workspaceId)
    directories.set(workspaceId, directory)
    return directory
  }

  return {
    open,
    clear: () => directories.clear(),

    hear({ entity, workspaceId, phase }: Pick<EntityChangeEvent, 'entity' | 'workspaceId' | 'phase'>) {
      if (!kinds.includes(entity) || phase === 'optimistic') return
      for (const [id, directory] of directories) if (!workspaceId || workspaceId === id) directory.refresh()
    },

    reconnect(connected: DetailOf<'ririda:realtime-connected'>) {
      for (const directory of directories.values())
        if (isToReadAgain(connected, directory.getSnapshot())) directory.refresh()
    },
  }
}

export const memberDirectories = createMemberDirectories((workspaceId, fresh) =>
  loadMemberDirectory({ workspaceId, fresh }),
)

registerAccountCleanup(() => memberDirectories.clear())
window.addEventListener('ririda:entity-changed', ({ detail }) => memberDirectories.hear(detail))
window.addEventListener('ririda:realtime-connected', ({ detail }) => memberDirectories.reconnect(detail))
window.addEventListener('workspace-access-changed', () => memberDirectories.reconnect({ isComplete: false }))

/** Takes over what a screen has just loaded by itself, unless somebody else has signed in since. */
export function rememberMemberDirectory(
  workspaceId: string,
  userEmail: string,
  getMembers: () => MemberDirectoryEntry[],
) {
  if (normalizeEmail(userEmail) === normalizeEmail(readCachedUser()?.email))
    memberDirectories.open(workspaceId).take(getMembers())
}
