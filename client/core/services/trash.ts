import { entities } from '#client/core/data/entities.ts'
import { at, change } from '#client/core/services/serviceCalls.ts'

/** What was deleted, by its TrashItem. Open views hear of it from the server. */
export const trash = {
  /** Brings it back to where it was, with all that lay in it. */
  restore: (id: string) => change<{ id: string }>('POST', at`/entities/TrashItem/${id}/restore`),
  /** The same for what was deleted last under this id. */
  async restoreLast(original_id: string, workspace_id?: string | null) {
    const query = { original_id, workspace_id: workspace_id ?? undefined }
    const [item] = await entities.TrashItem.filter(query, '-created_date', 1, { fresh: true })
    if (item) await trash.restore(item.id)
  },
  permanentlyDelete: (id: string) => change<{ id: string }>('DELETE', at`/entities/TrashItem/${id}/permanent`),
  /** Lets all go for good that the person could have deleted. */
  clear: (workspaceId: string) =>
    change<{ deleted: number }>('DELETE', at`/entities/TrashItem?workspace_id=${workspaceId}`),
}
