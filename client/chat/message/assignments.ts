import { textIn } from '#client/chat/copy.ts'
import { assignChatMessage } from '#client/chat/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Asks who is to see to a message, or to the part of it that somebody has chosen. */
export const openAssignment = createDialog<{ message: RecordOf<'ChatMessage'>; excerpt: string }>(
  () => import('#client/chat/dialogs/AssignMessageDialog.tsx'),
)

export const setAssignedMessageStatus = (messageId: string, status: 'open' | 'resolved') =>
  attempt(() => assignChatMessage({ messageId, status }), { failed: textIn()('Message status was not updated') })

export const unassignMessage = (messageId: string) =>
  attempt(() => assignChatMessage({ messageId, assignedTo: null }), { failed: textIn()('Assignment was not removed') })
