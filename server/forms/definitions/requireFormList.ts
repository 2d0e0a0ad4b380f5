import type { Changing, Followed } from '#server/core/feature.ts'
import { noFormList } from '#server/forms/definitions/errors.ts'

/** However a form comes to a list, only those for forms show it. */
export async function requireFormList(changes: Followed<'Form'>[], c: Changing) {
  for (const { id, action, changed, workspaceId } of changes) {
    if (action === 'deleted' || (action === 'updated' && !changed.target_list_id)) continue
    const records = c.systemIn(workspaceId)
    const { target_list_id } = await records.get('Form', id)
    if ((await records.get('List', target_list_id)).list_type !== 'form') throw noFormList()
  }
}
