import { at, change } from '#client/core/services/serviceCalls.ts'

/** What was deleted, by its TrashItem. Open views hear of it from the server. */
export const trash = {
  /** Brings it back to where it was, with all that lay in it. */
  restore: (id: string) => change<{ id: string }>('POST', at`/entities/TrashItem/${id}/restore`),
  permanentlyDelete: (id: string) => change<{ id: string }>('DELETE', at`/entities/TrashItem/${id}/permanent`),
  /** Lets all go for good that the person could have deleted. */
  clear: (workspaceId: string) =>
    change<{ deleted: number }>('DELETE', at`/entities/TrashItem?workspace_id=${workspaceId}`),
}
