import { closeOrlek } from '#client/assistant/shared/openOrlek.ts'
import { giveUpCall, joinCall } from '#client/calls/shared/startCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'
import type { AssistantProposal } from '#common/assistant/runs.ts'

/**
 * Whoever has just let the assistant call somebody talks with them at once, and not with it any more. `isAsked`: they have agreed to
 * leave the call that they are in. Others are asked, and it rings no longer if they stay there.
 */
export function useStartedCall() {
  const mayLeave = useLeavingQuestion()
  return async ({ executionResult }: AssistantProposal, isAsked = false) => {
    const {
      id,
      title = '',
      is_video,
    } = executionResult?.completed.find(({ type }) => type === 'start_call')?.record ?? {}
    if (!id) return
    if (!isAsked && !(await mayLeave(id))) return giveUpCall(id)
    closeOrlek()
    void joinCall(id, { label: title, camera: !!is_video })
  }
}
