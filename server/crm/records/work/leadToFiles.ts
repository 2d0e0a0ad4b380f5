import type { NewWork } from '#common/crm/records/work/functions.ts'
import type { Reading } from '#server/core/feature.ts'

/**
 * The description of new work, with links to those of its files that it does not show by itself: a task shows documents in which the caller
 * may say so. They open only to whoever may see them.
 */
export async function leadToFiles(
  { kind, description = '', files = [] }: NewWork,
  c: Pick<Reading, 'caller' | 'get' | 'holds'>,
  address: string,
) {
  const workspace = c.caller.workspace
  const links: string[] = []
  for (const { entity, id } of files) {
    if (entity === 'DocumentEntry') {
      const { name } = await c.get(entity, id)
      links.push(`${name}\n${address}/Documents?${new URLSearchParams({ workspace, file: id }).toString()}`)
    } else if (kind === 'Meeting' || !(await c.holds(entity, id, 'EDIT'))) {
      const { title } = await c.get(entity, id)
      links.push(`${title}\n${address}/Docs?${new URLSearchParams({ workspace, doc: id }).toString()}`)
    }
  }
  return [description, ...links].filter(Boolean).join('\n\n')
}
