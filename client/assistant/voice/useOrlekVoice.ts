import { useEffect, useState, useSyncExternalStore } from 'react'
import { registerOrlekVoiceOutput } from '#client/assistant/shared/orlekVoiceOutputCapture.ts'
import { createVoiceConversation } from '#client/assistant/voice/createVoiceConversation.ts'
import { createRealtimeCall } from '#client/assistant/voice/data.ts'
import type { AssistantRun } from '#common/assistant/runs.ts'

/** Somebody talks with the assistant, as long as the component is there. */
export function useOrlekVoice(workspaceId: string) {
  const [conversation] = useState(createVoiceConversation)
  const snapshot = useSyncExternalStore(conversation.subscribe, conversation.getSnapshot)
  const { outputStream } = snapshot
  useEffect(() => conversation.stop, [conversation, workspaceId])
  useEffect(() => (outputStream ? registerOrlekVoiceOutput(outputStream) : undefined), [outputStream])
  const { stop, notifyProposalConfirmed } = conversation
  return {
    ...snapshot,
    /** `run` works on what they say. */
    start: (run: (words: string) => Promise<AssistantRun>) =>
      conversation.start({ run, connect: sdp => createRealtimeCall({ workspace_id: workspaceId, sdp }) }),
    stop,
    notifyProposalConfirmed,
  }
}
