import { useMemo } from 'react'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { request } from '#client/core/http/httpClient.ts'
import { applySourceRecords, type SimpleViewRecord } from '#common/dashboards/simpleHome.ts'

interface Content {
  /** What the person has seen of it: 0 for what was not there. */
  revision: number
  value: unknown
}

interface Change extends Content {
  scope: string
  dashboard?: Content
  layouts?: SimpleViewRecord[]
  /** New forms of pinned charts and reports. */
  sources?: Content[]
}

const everything = { limit: 500 }

/** All that somebody has arranged on their simple home, in its latest form. */
export function useSimpleViewRecords() {
  const { records, isLoading, error, reload } = useRecords('SimpleView', everything)
  const latest = useMemo(() => applySourceRecords(records), [records])
  const ready = records.length > 0 || (!isLoading && !error)
  return { records: latest, ready, failed: !ready && !!error, retry: reload }
}

/** Saves all of it, or nothing. Rejects with status 409 if it was changed elsewhere; the records follow by themselves. */
export async function saveSimpleView({ scope, ...change }: Change) {
  try {
    return await request<SimpleViewRecord>('PUT', `/auth/simple-view/${encodeURIComponent(scope)}`, change)
  } finally {
    emitEntityChange('SimpleView', 'updated', null)
  }
}
