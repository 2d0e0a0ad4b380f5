import { useEffect, useSyncExternalStore } from 'react'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getWorkOverview } from '#client/shell/home/data.ts'
import { useToday } from '#client/shell/home/useToday.ts'
import type { WorkOverview } from '#common/home/functions.ts'

/** Changes often come together, as when somebody moves ten tasks. */
const PAUSE_MS = 400

interface Count {
  /** Where and when it was counted. */
  of: string
  overview?: WorkOverview
  error?: unknown
}

let count: Count = { of: '' }
let today = ''
let connections: AbortController | undefined
let timer: ReturnType<typeof setTimeout> | undefined
const listeners = new Set<() => void>()

function show(next: Count) {
  count = next
  for (const listener of listeners) listener()
}

async function load(isFresh: boolean) {
  const of = `${getActiveWorkspaceId()} ${today}`
  if (count.of !== of) show({ of })
  try {
    const overview = await getWorkOverview({ today, __fresh: isFresh })
    if (count.of === of) show({ of, overview })
  } catch (error) {
    if (count.of === of && !isAbortError(error)) show({ ...count, error })
  }
}

function reload() {
  clearTimeout(timer)
  timer = setTimeout(() => void load(true), PAUSE_MS)
}

function follow(listener: () => void) {
  listeners.add(listener)
  if (!connections) {
    connections = new AbortController()
    const { signal } = connections
    const hear = ({ detail }: WindowEventMap['ririda:entity-changed']) => {
      if (detail.entity === 'Task' && detail.phase !== 'optimistic') reload()
    }
    window.addEventListener('ririda:entity-changed', hear, { signal })
    window.addEventListener('ririda:realtime-connected', reload, { signal })
    window.addEventListener('ririda:mobile-pull-refresh', reload, { signal })
    window.addEventListener('active-workspace-changed', () => void load(false), { signal })
    if (count.overview) reload() // nobody has listened for a while
  }
  return () => {
    listeners.delete(listener)
    if (listeners.size) return
    connections?.abort()
    connections = undefined
    clearTimeout(timer)
  }
}

/**
 * How much there is to do in the open workspace. It is counted once for all who show it, and anew whenever a task changes,
 * here or elsewhere.
 */
export function useWorkOverview() {
  const day = useToday()
  const { overview, error } = useSyncExternalStore(follow, () => count)
  useEffect(() => {
    const isCounted = today === day && count.of === `${getActiveWorkspaceId()} ${day}`
    today = day
    if (!isCounted) void load(false)
  }, [day])
  return { overview, error, reload: () => void load(true) }
}
