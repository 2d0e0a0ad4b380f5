import type { InteractionSettings } from '#common/interactions/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

/** What a workspace allows others. Until somebody decides otherwise, they find it and may ask. */
export async function readSettings(c: Pick<Reading, 'systemIn'>, workspace: string): Promise<InteractionSettings> {
  const [known] = await c.systemIn(workspace).list('InteractionSettings', { limit: 1 })
  return {
    searchable: known?.searchable ?? true,
    receive_requests: known?.receive_requests ?? true,
    default_full_interaction: known?.default_full_interaction ?? true,
    blocked_workspace_ids: known?.blocked_workspace_ids ?? [],
  }
}

export async function changeSettings(c: Changing, patch: Partial<InteractionSettings>) {
  const { workspace } = c.caller
  const [known] = await c.asSystem.list('InteractionSettings', { limit: 1 })
  if (known) await c.asSystem.update('InteractionSettings', known.id, patch)
  else await c.asSystem.create('InteractionSettings', { id: fixedId(workspace, 'interactions'), ...patch })
  return readSettings(c, workspace)
}
