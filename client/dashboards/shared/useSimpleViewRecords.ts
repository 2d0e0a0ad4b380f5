import { useMemo } from 'react'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { request } from '#client/core/http/httpClient.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import type { RecordOf } from '#common/core/records.ts'
import { applySourceRecords } from '#common/dashboards/simpleHome.ts'

export interface SimpleViewContent {
  /** What the person has seen of it: 0 for what was not there. */
  revision: number
  value: unknown
}

interface Change extends SimpleViewContent {
  scope: string
  /** New forms of pinned charts and reports. */
  sources?: SimpleViewContent[]
}

type Stored = RecordOf<'SimpleView'>

const everything = { limit: 500 }

/** All that somebody has arranged on their simple home, in its latest form. */
export function useSimpleViewRecords() {
  const { records, isLoading, error, reload } = useRecords('SimpleView', everything)
  const latest = useMemo(() => applySourceRecords(records), [records])
  const ready = records.length > 0 || (!isLoading && !error)
  return { records: latest, ready, failed: !ready && !!error, retry: reload }
}

/** Saves all of it, or nothing. Rejects with status 409 if it was changed elsewhere: then all screens read the newer one. */
export async function saveSimpleView({ scope, ...change }: Change) {
  const mutation = newClientRequestId('simple-view')
  const path = `/auth/simple-view/${encodeURIComponent(scope)}`
  try {
    const { sources, ...saved } = await request<Stored & { sources: Stored[] }>('PUT', path, change, mutation)
    for (const record of [saved, ...sources])
      publishEntityChange('SimpleView', record.revision > 1 ? 'updated' : 'created', record, 'confirmed', mutation)
  } catch (error) {
    if (refusalStatus(error) === 409) publishEntityChange('SimpleView', 'updated', null, 'refresh', mutation)
    throw error
  }
}
