import { useEffect } from 'react'
import { recordStore } from '#client/core/data/records.ts'
import { useIsConnected } from '#client/core/live/connection.ts'

/** Whoever moves to and fro does not ask each time. */
const PAUSE_MS = 60_000

/**
 * The server tells a browser only what changes in the open workspace. What the sidebar shows of another one is read again when
 * the person turns to the sidebar, or comes back to the window.
 */
export function useReadAgain(workspaceId: string, isOpen: boolean) {
  const isConnected = useIsConnected()
  useEffect(() => {
    if (isOpen || !isConnected) return
    const ended = new AbortController()
    let last = performance.now()
    function readAgain() {
      if (document.hidden || performance.now() - last < PAUSE_MS) return
      last = performance.now()
      recordStore.reload({ workspaceId })
    }
    const { signal } = ended
    document.querySelector('.rd-os-sidebar')?.addEventListener('pointerenter', readAgain, { signal })
    document.addEventListener('visibilitychange', readAgain, { signal })
    return () => ended.abort()
  }, [workspaceId, isOpen, isConnected])
}
