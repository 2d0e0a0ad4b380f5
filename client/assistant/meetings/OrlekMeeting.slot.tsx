import { MeetingActionsPanel } from '#client/assistant/meetings/MeetingActionsPanel.tsx'
import type { OrlekConversation } from '#client/assistant/shared/OrlekConversation.ts'
import { useRecord } from '#client/core/data/useRecord.ts'

/** Stands above a conversation with the assistant that is about a call. */
export default function MeetingActionsOfCall({ context, show }: OrlekConversation) {
  const { record: call } = useRecord('CallSession', context.id)
  return call && <MeetingActionsPanel key={call.id} call={call} show={show} />
}
