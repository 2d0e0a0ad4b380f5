import { useSyncExternalStore } from 'react'
import type { RecordOf } from '#common/core/records.ts'
import type { SharedKind } from '#common/sharing/functions.ts'

export interface OpenedSharing {
  kind: SharedKind
  item: RecordOf<SharedKind>
}

let opened: OpenedSharing | null = null
const listeners = new Set<() => void>()

function show(next: OpenedSharing | null) {
  opened = next
  for (const listener of listeners) listener()
}

/** Opens the sharing dialog over any page: `openSharing('List', list)`. */
export const openSharing = <K extends SharedKind>(kind: K, item: RecordOf<K>) => show({ kind, item })

export const closeSharing = () => show(null)

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const useOpenedSharing = () => useSyncExternalStore(subscribe, () => opened)
