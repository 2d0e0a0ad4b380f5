import type { RecordOf } from '#common/core/records.ts'
import { leave } from '#server/calls/calls.ts'
import { waitForCall } from '#server/calls/shared/inCall.ts'
import type { Changing } from '#server/core/feature.ts'

/** Has somebody leave who does not do so by themselves. */
export async function leaveCallAs(c: Changing, call: RecordOf<'CallSession'>, email: string) {
  await waitForCall(c, call.id)
  await leave(c, call, email)
}
