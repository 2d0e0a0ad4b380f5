import type { CallEnd } from '#common/calls/records.ts'
import { endForAll } from '#server/calls/calls.ts'
import { findRunning } from '#server/calls/shared/inCall.ts'
import type { Changing } from '#server/core/feature.ts'

/** Ends what runs in a place for everybody who is there. */
export async function endCallsOf(c: Changing, place: { id: string; workspace_id: string | null }, because: CallEnd) {
  const running = await findRunning(c, place)
  if (running) await endForAll(c, running, because)
}
