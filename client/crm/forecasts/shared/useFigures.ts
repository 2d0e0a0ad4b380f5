import { useMemo, useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import type { Kind } from '#common/core/records.ts'

/** What the server adds up, and again when some of these records have changed. `key` says what is asked. */
export function useFigures<Figures>(key: string, read: () => Promise<Figures>, kinds: readonly Kind[]) {
  // oxlint-disable-next-line react-hooks/exhaustive-deps -- the key stands for what is read
  const { subscribe, getSnapshot, reload } = useMemo(() => createCounting(read, kinds), [key])
  const { counted, error } = useSyncExternalStore(subscribe, getSnapshot)
  return { figures: counted, error, reload }
}
