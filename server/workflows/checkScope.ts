import { hasPermission } from '#common/access/permissions.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

const kinds = { workspace: 'Workspace', space: 'Space', folder: 'Folder', list: 'List' } as const

/** Refuses whoever may not decide what the tasks of a place can be. */
export async function checkScope(c: Changing, type: keyof typeof kinds, id: string) {
  await c.check(kinds[type], id, 'EDIT')
  const isWide = type === 'workspace' || type === 'space'
  if (isWide && !hasPermission(c.caller.permissions, 'spaces.manage')) throw forbidden()
}
