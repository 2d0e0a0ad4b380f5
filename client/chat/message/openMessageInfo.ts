import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface MessageInfo {
  message: RecordOf<'ChatMessage'>
  people: ReturnType<typeof usePeople>
}

/** Tells who has seen a message and who has reacted to it, and when. */
export const openMessageInfo = createDialog<MessageInfo>(() => import('#client/chat/signals/MessageInfoDialog.tsx'))
