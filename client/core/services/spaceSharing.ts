import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { request } from '#client/core/http/httpClient.ts'
import type { Level } from '#common/access/reach.ts'

/** Who reaches a space, and how far. */
export interface SpaceSharing {
  people: { email: string; access_level: Level }[]
  teams: { id: string; access_level: Level }[]
}

const pathOf = (workspaceId: string, spaceId: string) =>
  `/workspaces/${encodeURIComponent(workspaceId)}/spaces/${encodeURIComponent(spaceId)}/sharing`

export const spaceSharing = {
  get: (workspaceId: string, spaceId: string) => request<SpaceSharing>('GET', pathOf(workspaceId, spaceId)),

  async update(workspaceId: string, spaceId: string, change: object = {}) {
    const answer = await request<SpaceSharing>('PATCH', pathOf(workspaceId, spaceId), change)
    invalidateAllReads()
    return answer
  },
}
