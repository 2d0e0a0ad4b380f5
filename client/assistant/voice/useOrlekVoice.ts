import { useEffect, useState, useSyncExternalStore } from 'react'
import {
  createVoiceConversation,
  type VoiceConversationOptions,
} from '#client/assistant/voice/createVoiceConversation.ts'
import { createRealtimeCall } from '#client/assistant/voice/data.ts'

type Talking = Required<Pick<VoiceConversationOptions, 'run'>> &
  Pick<VoiceConversationOptions, 'onTurn' | 'onRunResult' | 'onProposalConfirmed'>

/** Somebody talks with the assistant, as long as the component is there. `run` works on what they say. */
export function useOrlekVoice(workspaceId: string) {
  const [conversation] = useState(createVoiceConversation)
  const snapshot = useSyncExternalStore(conversation.subscribe, conversation.getSnapshot)
  useEffect(() => conversation.stop, [conversation, workspaceId])
  const { stop, notifyProposalConfirmed } = conversation
  return {
    ...snapshot,
    isActive: snapshot.state !== 'idle',
    start: (talking: Talking) =>
      conversation.start({ ...talking, connect: sdp => createRealtimeCall({ workspace_id: workspaceId, sdp }) }),
    stop,
    notifyProposalConfirmed,
  }
}
