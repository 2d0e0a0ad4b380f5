import type { InputOf } from '#common/core/functions.ts'
import { isSame } from '#common/core/isSame.ts'
import type * as functions from '#common/tasks/views/functions.ts'
import { viewPreferencesFromSavedView } from '#common/tasks/views/savedViews.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** Only its creator and the people whom they invite see a private one, also in a place that is private itself. */
const audienceOf = (is_private: boolean) => ({ is_private, ...(is_private && { inherit_access: false }) })

const kinds = { WORKSPACE: 'Workspace', SPACE: 'Space', FOLDER: 'Folder', LIST: 'List' } as const

export async function createView(input: InputOf<typeof functions.createView>, c: Changing) {
  const { workspace_id, is_private = false, ...view } = input
  const { scope_type, scope_id } = view
  if (workspace_id !== c.caller.workspace) throw wrongInput('This belongs to another workspace.')
  await c.check(kinds[scope_type], scope_id, 'VIEW')
  const list_id = scope_type === 'LIST' ? scope_id : null
  return { view: await c.asSystem.create('View', { ...view, list_id, ...audienceOf(is_private), is_protected: false }) }
}

export async function updateView({ view_id, ...patch }: InputOf<typeof functions.updateView>, c: Changing) {
  const view = await c.get('View', view_id)
  const { created_by, is_private, is_protected, arranged_at = view.updated_date } = view
  const isOwn = created_by === c.caller.email
  // Who may see it, and who may change it, is for its creator to say. Others may send both along as they are.
  const { is_private: limits = is_private, is_protected: protects = is_protected } = patch
  if (!isOwn && (is_protected || limits !== is_private || protects !== is_protected)) throw forbidden()
  if (!isOwn) await c.check('View', view_id, 'EDIT')
  // Whoever has arranged the tasks for themselves keeps that until then.
  const isArranged = !isSame(viewPreferencesFromSavedView(view), viewPreferencesFromSavedView({ ...view, ...patch }))
  const arranged = isArranged ? new Date().toISOString() : arranged_at
  return { view: await c.asSystem.update('View', view_id, { ...patch, ...audienceOf(limits), arranged_at: arranged }) }
}

export async function deleteView({ view_id }: { view_id: string }, c: Changing) {
  const { created_by } = await c.get('View', view_id)
  if (created_by !== c.caller.email && !c.caller.isOwner) throw forbidden()
  await c.asSystem.remove('View', view_id)
  return { id: view_id }
}
