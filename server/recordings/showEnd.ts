import type { RecordOf } from '#common/core/records.ts'
import { insideOf, tell } from '#server/calls/shared/inCall.ts'
import type { Changing } from '#server/core/feature.ts'

/** The others see that nothing is recorded any more. */
export async function showEnd(
  c: Changing,
  { id, call_id, workspace_id }: Pick<RecordOf<'CallRecording'>, 'id' | 'call_id' | 'workspace_id'>,
) {
  const inside = insideOf(c, { workspace_id })
  const [call] = await inside.list('CallSession', { query: { id: call_id, recording_id: id }, limit: 1 })
  if (!call) return
  await inside.update('CallSession', call_id, { recording_id: null })
  await tell(c, call)
}
