import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { request } from '#client/core/http/httpClient.ts'

/** Changes something by a path of its own, and forgets what was read before. Open views hear of it from the server. */
export async function requestChange<Answer>(
  method: 'POST' | 'PATCH' | 'DELETE',
  path: string,
  input?: object,
  requestWorkspaceId?: string,
) {
  const answer = await request<Answer>(method, path, input, undefined, { requestWorkspaceId })
  invalidateAllReads()
  return answer
}
