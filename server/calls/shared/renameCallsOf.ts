import { findRunning, insideOf, tell } from '#server/calls/shared/inCall.ts'
import type { Changing } from '#server/core/feature.ts'

/** What runs in a place is called as the place is now, for everybody who is there. */
export async function renameCallsOf(
  c: Changing,
  place: { id: string; workspace_id: string | null },
  scope_label: string | undefined,
) {
  const running = await findRunning(c, place)
  if (running && running.scope_label !== scope_label)
    await tell(c, await insideOf(c, place).update('CallSession', running.id, { scope_label }))
}
