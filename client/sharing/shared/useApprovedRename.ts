import { useRecords } from '#client/core/data/useRecords.ts'
import { beginSession, renameItem } from '#client/sharing/data.ts'
import type { ItemAccessStatus } from '#common/sharing/records.ts'

const approved: ItemAccessStatus[] = ['ALWAYS', 'SESSION', 'ONCE']

/** How somebody whose role does not let them change places gives this one another name, if they were allowed to. */
export function useApprovedRename(kind: 'Space' | 'Folder' | 'List', id: string, isNeeded: boolean) {
  const query = { item: id, action: 'EDIT', status: approved } as const
  const { records } = useRecords('AccessRequest', isNeeded ? { query, limit: 1 } : null)
  const [request] = records
  if (!request) return
  return async (name: string) => {
    if (request.status === 'ONCE') await beginSession({ request_id: request.id })
    await renameItem({ kind, id, name })
  }
}
