import type { RecordOf } from '#common/core/records.ts'
import type { ChatChannel } from '#common/crm/messaging/conversations/records.ts'

declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    // Places on the page of chats.

    /** A button beside the title, behind which people look after the connections of a channel. */
    ChatConnections: { channel: ChatChannel }
    /** Above the field in which people answer: what the channel has to say of that, such as until when it takes free text. */
    ConversationNotice: { conversation: RecordOf<'CrmConversation'> }
  }
}
