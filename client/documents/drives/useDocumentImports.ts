import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'

/** For so long people see that a folder is ready. */
const NEWS_MS = 3_600_000

/** The imports that concern an open library or folder, or without one all of the workspace. */
export function useDocumentImports(parentId: string, ancestorIds: readonly string[]) {
  const { records } = useRecords('DocumentImportJob', { sort: '-created_date', limit: 100 })
  const now = useMinute() * 60_000
  return records.filter(
    ({ status, completed_at, destination_id, document_folder_id }) =>
      (status !== 'COMPLETE' || Date.parse(completed_at ?? '') > now - NEWS_MS) &&
      (!parentId || destination_id === parentId || ancestorIds.includes(document_folder_id)),
  )
}
