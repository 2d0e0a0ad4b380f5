import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { request } from '#client/core/http/httpClient.ts'

const pathOf = (id: string) => `/entities/TrashItem/${encodeURIComponent(id)}`

async function change<Answer>(method: 'POST' | 'DELETE', path: string, data?: object) {
  const answer = await request<Answer>(method, path, data)
  invalidateAllReads()
  return answer
}

/** What was deleted, by its TrashItem. Open views hear of it from the server. */
export const trash = {
  /** Brings it back to where it was, with all that lay in it. */
  restore: (id: string) => change<{ id: string }>('POST', `${pathOf(id)}/restore`, {}),
  permanentlyDelete: (id: string) => change<{ id: string }>('DELETE', `${pathOf(id)}/permanent`),
  /** Lets all go for good that the person could have deleted. */
  clear: (workspaceId: string) =>
    change<{ deleted: number }>('DELETE', `/entities/TrashItem?workspace_id=${encodeURIComponent(workspaceId)}`),
}
