import { entities } from '#client/core/data/entities.ts'
import { restoreItem } from '#client/trash/data.ts'

/** Brings back what was deleted last under this id. */
export async function restoreLast(original_id: string, workspace_id?: string | null) {
  const query = { original_id, workspace_id: workspace_id ?? undefined }
  const [item] = await entities.TrashItem.filter(query, '-created_date', 1, { fresh: true })
  if (item) await restoreItem(item.id)
}
