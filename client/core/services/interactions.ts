import { request } from '#client/core/http/httpClient.ts'
import { readThrough } from '#client/core/http/readThrough.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What partner workspaces share with this one. */
export interface SharedResources {
  spaces: (RecordOf<'Space'> & { interaction_access: unknown })[]
}

export const interactions = {
  resources: (workspaceId: string) =>
    readThrough(
      `read:interaction-resources:${workspaceId}`,
      signal =>
        request<SharedResources>('GET', '/interactions/resources', undefined, undefined, {
          params: { workspace_id: workspaceId },
          signal,
        }),
      { ttlMs: 30_000 },
    ),

  /** Everybody who reaches a record, also from the workspace of a partner. */
  resourcePeople: (entity: string, id: string) =>
    request<{ members: { email: string; full_name?: string; avatar_url?: string }[] }>(
      'GET',
      '/interactions/resource-people',
      undefined,
      undefined,
      { params: { entity, id } },
    ),
}
