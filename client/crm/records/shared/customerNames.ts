import { useCallback, useSyncExternalStore } from 'react'
import { recordStore } from '#client/core/data/records.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Customers that were asked for in one go, since their rows were drawn together. */
interface Batch {
  ids: Set<string>
  names: Map<string, string>
  listeners: Set<() => void>
  close?: () => void
}

const MOST = 200
/** Rows come and go while somebody scrolls. */
const KEPT_MS = 60_000

const batches = new Map<string, Batch>()
let next: Batch | undefined

function read(batch: Batch) {
  const list = recordStore.open(
    'CrmCustomer',
    { query: { id: [...batch.ids] }, limit: batch.ids.size },
    getActiveWorkspaceId(),
  )
  const take = () => {
    const customers = list.getState().records as RecordOf<'CrmCustomer'>[]
    batch.names = new Map(customers.map(({ id, name }) => [id, name]))
    for (const listener of batch.listeners) listener()
  }
  batch.close = list.subscribe(take)
  take()
}

function follow(key: string, id: string, listener: () => void) {
  let batch = batches.get(key)
  if (!batch) {
    if (!next || next.ids.size >= MOST) {
      const opened: Batch = { ids: new Set(), names: new Map(), listeners: new Set() }
      next = opened
      queueMicrotask(() => {
        if (next === opened) next = undefined
        read(opened)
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

function forget(batch: Batch) {
  if (batch.listeners.size) return
  batch.close?.()
  for (const [key, each] of batches) if (each === batch) batches.delete(key)
}

/** What a customer is called, or an empty text until that is known. However many rows ask, the server is asked once. */
export function useCustomerName(id: string) {
  const key = `${getActiveWorkspaceId()} ${id}`
  const subscribe = useCallback((listener: () => void) => follow(key, id, listener), [key, id])
  return useSyncExternalStore(subscribe, () => batches.get(key)?.names.get(id) ?? '')
}
