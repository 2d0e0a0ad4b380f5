import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { reorderLists, reorderSpaces } from '#common/spaces/functions.ts'

const server = callable({ reorderLists, reorderSpaces })

/** Arranges the spaces and lists of a workspace. Which workspace and place it is, the server finds by what is moved. */
export const hierarchy = {
  /** Without a folder the list lies in the space itself. */
  moveList: (workspaceId: string, listId: string, spaceId: string, folderId: string | null = null) =>
    entities.List.update(listId, { workspace_id: workspaceId, space_id: spaceId, folder_id: folderId }),

  /** Puts all lists of one place into this order. */
  reorderLists: (_workspaceId: string, _spaceId: string, listIds: string[], _folderId: string | null = null) =>
    server.reorderLists({ list_ids: listIds }),

  reorderSpaces: (_workspaceId: string, spaceIds: string[]) => server.reorderSpaces({ space_ids: spaceIds }),
}
