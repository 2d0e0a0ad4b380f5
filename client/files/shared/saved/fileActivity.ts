import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { normalizeMediaUrl, parseAddress } from '#client/core/files/fileAddresses.ts'

/** What happens to a file right now, wherever it shows. */
export type FilePhase = 'idle' | 'playback' | 'download'

interface Lock {
  /** Who uses it, in the order in which they began. */
  holders: Map<object, FilePhase>
  listeners: Set<() => void>
}

const locks = new Map<string, Lock>()

const phaseOf = (key: string): FilePhase => locks.get(key)?.holders.values().next().value ?? 'idle'

/** Does something to a file's lock, tells whoever follows it, and forgets one that nobody needs. */
function change(key: string, edit: (lock: Lock) => void) {
  const lock = locks.get(key) ?? { holders: new Map(), listeners: new Set() }
  locks.set(key, lock)
  const before = phaseOf(key)
  edit(lock)
  if (phaseOf(key) !== before) for (const listener of lock.listeners) listener()
  if (!lock.holders.size && !lock.listeners.size) locks.delete(key)
}

export function fileActivityKey(file: object) {
  const address = normalizeMediaUrl(attachmentMediaUrl(file))
  return address && (parseAddress(address)?.href ?? '')
}

/** For one who plays or saves a file: several can play it at once, and while it is saved nobody else uses it. */
export function fileActivity(key: string) {
  const holder = {}
  return {
    current: () => phaseOf(key),
    subscribe: (listener: () => void) => {
      change(key, ({ listeners }) => listeners.add(listener))
      return () => change(key, ({ listeners }) => listeners.delete(listener))
    },
    /** Whether the file is free for it. */
    begin(phase: Exclude<FilePhase, 'idle'>) {
      if (!key) return true
      const own = locks.get(key)?.holders.get(holder)
      if (own) return own === 'playback' && phase === 'playback'
      if (phaseOf(key) !== 'idle' && (phase === 'download' || phaseOf(key) !== phase)) return false
      change(key, ({ holders }) => holders.set(holder, phase))
      return true
    },
    end(phase?: FilePhase) {
      const own = locks.get(key)?.holders.get(holder)
      if (own && (!phase || phase === own)) change(key, ({ holders }) => holders.delete(holder))
    },
  }
}

export function useFileActivity(file: object) {
  const key = fileActivityKey(file)
  const handle = useMemo(() => fileActivity(key), [key])
  const phase = useSyncExternalStore(handle.subscribe, handle.current)
  useEffect(() => () => handle.end('playback'), [handle])
  return { handle, phase }
}
