import { useCallback, useSyncExternalStore } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

/** Things that were asked for in one go, since their rows were drawn together. */
interface Batch<Value> {
  ids: Set<string>
  find: (id: string) => Value | undefined
  listeners: Set<() => void>
  close?: () => void
}

/** What is known of several things at once, for as long as somebody looks. */
interface Opened<Value> {
  subscribe: (listener: () => void) => () => void
  find: (id: string) => Value | undefined
}

const MOST = 200
/** Rows come and go while somebody scrolls. */
const KEPT_MS = 60_000

/** A hook for what each row of a list shows beside its record. However many rows ask, the server is asked once. */
export function createBatches<Value>(open: (ids: readonly string[], workspace: string) => Opened<Value>) {
  const batches = new Map<string, Batch<Value>>()
  let next: Batch<Value> | undefined

  function read(batch: Batch<Value>, workspace: string) {
    const { subscribe, find } = open([...batch.ids], workspace)
    const take = () => {
      batch.find = find
      for (const listener of batch.listeners) listener()
    }
    batch.close = subscribe(take)
    take()
  }

  function follow(key: string, id: string, workspace: string, listener: () => void) {
    let batch = batches.get(key)
    if (!batch) {
      if (!next || next.ids.size >= MOST) {
        const opened: Batch<Value> = { ids: new Set(), find: () => undefined, listeners: new Set() }
        next = opened
        queueMicrotask(() => {
          if (next === opened) next = undefined
          read(opened, workspace)
        })
      }
      batch = next
      batch.ids.add(id)
      batches.set(key, batch)
    }
    const { listeners } = batch
    listeners.add(listener)
    return () => {
      listeners.delete(listener)
      if (!listeners.size) setTimeout(forget, KEPT_MS, batch)
    }
  }

  function forget(batch: Batch<Value>) {
    if (batch.listeners.size) return
    batch.close?.()
    for (const [key, each] of batches) if (each === batch) batches.delete(key)
  }

  /** Undefined until it is known. */
  return function useBatched(id: string) {
    const workspace = getActiveWorkspaceId() ?? ''
    const key = `${workspace} ${id}`
    const subscribe = useCallback((listener: () => void) => follow(key, id, workspace, listener), [key, id, workspace])
    return useSyncExternalStore(subscribe, () => batches.get(key)?.find(id))
  }
}
