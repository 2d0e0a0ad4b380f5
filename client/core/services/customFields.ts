import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { request } from '#client/core/http/httpClient.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Lets all lists of a place show the fields of one list, or of none. */
async function inherit<K extends 'Space' | 'Folder'>(kind: K, id: string, listId: string | null = null) {
  if (!id.trim()) throw new Error(`${kind} custom-field inheritance requires a ${kind}`)
  const path = `/entities/CustomField/${kind.toLowerCase()}-inheritance/${encodeURIComponent(id)}`
  const answer = await request<RecordOf<K>>('PATCH', path, { source_list_id: listId?.trim() || null })
  invalidateAllReads()
  return answer
}

export const customFields = {
  async listForTask(taskId: string) {
    if (!taskId) return []
    const answer = await request<unknown>('GET', `/entities/Task/${encodeURIComponent(taskId)}/custom-fields`)
    return Array.isArray(answer) ? (answer as RecordOf<'CustomField'>[]) : []
  },
  setSpaceInheritance: (spaceId: string, listId?: string | null) => inherit('Space', spaceId, listId),
  setFolderInheritance: (folderId: string, listId?: string | null) => inherit('Folder', folderId, listId),
}
