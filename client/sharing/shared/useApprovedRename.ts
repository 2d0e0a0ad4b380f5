import { useRecords } from '#client/core/data/useRecords.ts'
import { renameItem } from '#client/sharing/data.ts'
import type { ItemAccessStatus } from '#common/sharing/records.ts'

const approved: ItemAccessStatus[] = ['ALWAYS', 'SESSION']

/** How somebody whose role does not let them change places gives this one another name, if they were allowed to. */
export function useApprovedRename(kind: 'Space' | 'Folder' | 'List', id: string, isNeeded: boolean) {
  const query = { item: id, action: 'EDIT', status: approved } as const
  const { records } = useRecords('AccessRequest', isNeeded ? { query, limit: 1 } : null)
  return records.length ? (name: string) => renameItem({ kind, id, name }) : undefined
}
