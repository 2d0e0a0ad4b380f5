import { useSyncExternalStore } from 'react'

/** A server that restarts is back before anybody needs to know. */
const GRACE_MS = 4_000

const listeners = new Set<() => void>()
let isServerAway = false
let wait: ReturnType<typeof setTimeout> | undefined

function show(isAway: boolean) {
  isServerAway = isAway
  for (const listener of listeners) listener()
}

/** What the live connection knows of the server. */
export function noteServer(isThere: boolean) {
  clearTimeout(wait)
  if (isThere) show(false)
  else wait = setTimeout(show, GRACE_MS, true)
}

function follow(listener: () => void) {
  const connections = new AbortController()
  for (const name of ['online', 'offline']) window.addEventListener(name, listener, { signal: connections.signal })
  listeners.add(listener)
  return () => {
    connections.abort()
    listeners.delete(listener)
  }
}

/** Whether what people do reaches the server at once. */
export const connection = { subscribe: follow, getSnapshot: () => navigator.onLine && !isServerAway }
export const useIsConnected = () => useSyncExternalStore(connection.subscribe, connection.getSnapshot)
