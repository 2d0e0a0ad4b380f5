import { useRecords } from '#client/core/data/useRecords.ts'
import { useMayAsk } from '#client/sharing/shared/useMayAsk.ts'
import type { AskedAccess } from '#common/sharing/records.ts'

/** What the person has asked for about an item, and what became of that. */
export function useAccessRequest(item: string | null | undefined, action: AskedAccess) {
  const mayAsk = useMayAsk() && !!item
  const { records, isLoading } = useRecords('AccessRequest', mayAsk ? { query: { item, action }, limit: 1 } : null)
  return { mayAsk, isLoading, request: records[0] }
}
