import { closeOrlek } from '#client/assistant/shared/openOrlek.ts'
import { joinCall } from '#client/calls/shared/startCall.ts'
import type { AssistantProposal } from '#common/assistant/runs.ts'

/** Whoever has just let the assistant call somebody talks with them at once, and not with it any more. */
export function joinStartedCall({ executionResult }: AssistantProposal) {
  const {
    id,
    title = '',
    is_video,
  } = executionResult?.completed.find(({ type }) => type === 'start_call')?.record ?? {}
  if (!id) return
  closeOrlek()
  void joinCall(id, { label: title, camera: !!is_video })
}
