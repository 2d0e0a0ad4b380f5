import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Asks when somebody wants to hear of a message again, or of the part of it that they have marked. */
export const openMessageReminder = createDialog<{ message: RecordOf<'ChatMessage'>; selectedText: string }>(
  () => import('#client/chat/dialogs/MessageReminderDialog.tsx'),
)
