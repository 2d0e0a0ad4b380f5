import { normalizeEmails } from '#common/access/principals.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/spaces/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { findTemplate } from '#server/templates/shared/chooseTemplate.ts'
import { builderIn, fillSpace } from '#server/templates/shared/fillFromTemplate.ts'

type Input = InputOf<typeof functions.createSpaceWithInitialItems>

export async function createSpaceWithInitialItems({ space: wanted, initial_items, template }: Input, c: Changing) {
  // A private space is its creator's in any case, and an open one needs no list of people.
  const member_emails = wanted.is_private ? normalizeEmails([...(wanted.member_emails ?? []), c.caller.email]) : []
  const space = await c.create('Space', { ...wanted, member_emails })

  // Whoever may create a space gets it with something in it, also if they may add nothing to those of others.
  if (template) {
    const filled = await fillSpace(builderIn(c), space, findTemplate('space', template))
    return { space: filled.space, spaces: [filled.space], folders: [], lists: filled.lists }
  }
  const folders: RecordOf<'Folder'>[] = []
  const lists: RecordOf<'List'>[] = []
  let folder_id: string | null = null
  for (const [sidebar_order, { type, name }] of initial_items.entries()) {
    const place = { name, space_id: space.id, sidebar_order }
    if (type === 'folder') {
      const folder = await c.asSystem.create('Folder', place)
      folders.push(folder)
      folder_id = folder.id
    } else {
      lists.push(await c.asSystem.create('List', { ...place, folder_id, list_type: 'list' }))
      folder_id = null
    }
  }
  return { space, spaces: [space], folders, lists }
}
