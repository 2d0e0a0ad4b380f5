import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'

/** A version of a quotation, 0 for none. The one before stays in sight until this one is there. */
export function useQuoteVersion(record_id: string | undefined, version: number) {
  const list = useRecords('CrmQuoteVersion', record_id && version ? { query: { record_id, version }, limit: 1 } : null)
  const [found] = list.records
  const [last, setLast] = useState(found)
  if (found && found !== last) setLast(found)
  return { ...list, shown: found ?? last }
}
