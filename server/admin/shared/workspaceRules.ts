import { readSharingSwitches, type SharingSwitches } from '#common/admin/sharingSwitches.ts'
import type { Reading } from '#server/core/feature.ts'

/** What the owner of a workspace allows: `if ((await readSharingRules(c)).block_public_sharing) throw …`. */
export async function readSharingRules(
  c: Pick<Reading, 'caller' | 'systemIn'>,
  workspace = c.caller.workspace,
): Promise<SharingSwitches> {
  const [security] = await c.systemIn(workspace).list('WorkspaceSecurity', { limit: 1 })
  return readSharingSwitches(security)
}
