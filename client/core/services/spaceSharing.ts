/*
 * Reads and changes who reaches a space, both at one address. Updates go through `change`, so held
 * reads are invalidated after the server has accepted the patch, not before.
 */
import { at, change, read } from '#client/core/services/serviceCalls.ts'
import type { Level } from '#common/access/reach.ts'

/** Who reaches a space, and how far. */
export interface SpaceSharing {
  people: { email: string; access_level: Level }[]
  teams: { id: string; access_level: Level }[]
}

export const spaceSharing = {
  get: (workspaceId: string, spaceId: string) =>
    read<SpaceSharing>(at`/workspaces/${workspaceId}/spaces/${spaceId}/sharing`),
  update: (workspaceId: string, spaceId: string, patch?: object) =>
    change<SpaceSharing>('PATCH', at`/workspaces/${workspaceId}/spaces/${spaceId}/sharing`, patch),
}
