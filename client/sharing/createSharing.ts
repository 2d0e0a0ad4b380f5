import { openToWorkspace, readSharing, shareWith } from '#client/sharing/data.ts'
import type { Level } from '#common/access/reach.ts'
import type { Kind } from '#common/core/records.ts'
import type { Holder, Principal, SharedItem, Sharing } from '#common/sharing/functions.ts'

interface SharingState {
  /** Nothing can be changed before this is there. */
  sharing?: Sharing
  error?: unknown
}

/** What one change brings with it often comes in several notices. */
const PAUSE_MS = 150
const decisive: Kind[] = ['EntityAccess', 'ListOverride', 'WorkspaceMembership', 'Team']

const isSame = (one: Principal, other: Principal) =>
  one.type === other.type && one.id.toLowerCase() === other.id.toLowerCase()

/** Who reaches an item, for as long as somebody looks at it, with what they and others change meanwhile. */
export function createSharing(item: SharedItem) {
  const listeners = new Set<() => void>()
  let state: SharingState = {}
  let timer: ReturnType<typeof setTimeout> | undefined
  let stop = () => {}
  /** One after the other: each answer says all. */
  let last: Promise<unknown> = Promise.resolve()
  let waiting = 0

  function show(next: SharingState) {
    state = next
    for (const listener of listeners) listener()
  }

  async function load() {
    try {
      const sharing = await readSharing({ ...item, __fresh: true })
      if (!waiting) show({ sharing })
    } catch (error) {
      if (!waiting) show({ ...state, error })
    }
  }

  function start() {
    const watching = new AbortController()
    const { signal } = watching
    const reload = () => {
      clearTimeout(timer)
      timer = setTimeout(load, PAUSE_MS)
    }
    const hear = ({ detail }: WindowEventMap['ririda:entity-changed']) => {
      if (decisive.includes(detail.entity) || detail.id === item.id) reload()
    }
    window.addEventListener('ririda:entity-changed', hear, { signal })
    window.addEventListener('workspace-access-changed', reload, { signal })
    window.addEventListener('ririda:realtime-connected', reload, { signal })
    void load()
    return () => {
      clearTimeout(timer)
      watching.abort()
    }
  }

  /** Shows at once what will probably come of it. If the server refuses, what it holds shows again. */
  async function change(expected: Partial<Sharing>, work: () => Promise<Sharing>) {
    if (!state.sharing) return
    waiting++
    show({ sharing: { ...state.sharing, ...expected } })
    const answer = last.catch(() => {}).then(work)
    last = answer
    try {
      const sharing = await answer
      if (waiting === 1) show({ sharing })
    } catch (error) {
      setTimeout(load)
      throw error
    } finally {
      waiting--
    }
  }

  return {
    getSnapshot: () => state,
    reload: () => void load(),
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      if (listeners.size === 1) stop = start()
      return () => {
        listeners.delete(listener)
        if (!listeners.size) stop()
      }
    },

    /** Lets somebody in, changes how far they get, or without a level takes their access away. */
    share({ type, id }: Principal, level: Level | null) {
      const { holders = [] } = state.sharing ?? {}
      const who = { type, id }
      const held = holders.find(each => isSame(each, who))
      const next: Holder[] = level ? [{ ...who, isKept: false, ...held, from: undefined, level }] : []
      const expected = held ? holders.flatMap(each => (each === held ? next : [each])) : [...holders, ...next]
      return change({ holders: expected }, () => shareWith({ ...item, who, level }))
    },

    open: (isOpen: boolean) => change({ isOpen }, () => openToWorkspace({ ...item, isOpen })),
  }
}
