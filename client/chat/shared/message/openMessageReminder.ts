import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Asks when somebody wants to hear of a message again. */
export const openMessageReminder = createDialog<{ message: RecordOf<'ChatMessage'> }>(
  () => import('#client/chat/dialogs/MessageReminderDialog.tsx'),
)
