import type { RecordOf } from '#common/core/records.ts'
import { leave } from '#server/calls/calls.ts'
import { insideOf, waitForCall } from '#server/calls/shared/inCall.ts'
import type { Changing } from '#server/core/feature.ts'

/** Has somebody leave who does not do so by themselves. */
export async function leaveCallAs(c: Changing, { id, workspace_id }: RecordOf<'CallSession'>, email: string) {
  await waitForCall(c, id)
  await leave(c, await insideOf(c, { workspace_id }).get('CallSession', id), email)
}
