import type { Stream } from '#client/chat/message/StreamContext.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface ShownMedia {
  stream: Stream
  people: ReturnType<typeof usePeople>
  messageId: string
  /** One of that message's. */
  file: object
}

/** Shows a file of a message over the page, and from there all others like it in the conversation. */
export const openConversationMedia = createDialog<ShownMedia>(
  () => import('#client/chat/dialogs/ConversationMedia.tsx'),
)
