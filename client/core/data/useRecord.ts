import { type ListOptions, useRecords } from '#client/core/data/useRecords.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'

export interface SingleRecord<K extends Kind> {
  /** Missing while it loads, and when there is none or the person may not see it. */
  record?: RecordOf<K>
  /** The same, but while it loads with those fields alone that some list has read: to show early, never to edit. */
  known?: RecordOf<K>
  isLoading: boolean
  error: Error | null
  reload: () => void
}

/** One record, kept up to date for as long as a screen shows it. Without an id there is none. */
export function useRecord<K extends Kind>(
  entity: K,
  id: string | null | undefined,
  { projection, workspaceId }: { projection?: string } & Pick<ListOptions, 'workspaceId'> = {},
): SingleRecord<K> {
  const search = id ? ({ query: { id }, projection, limit: 1 } as PageSearchOf<K>) : null
  const { records, known, isLoading, error, reload } = useRecords(entity, search, { workspaceId })
  return { record: records[0], known: known[0], isLoading, error, reload }
}
