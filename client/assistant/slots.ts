import type { OrlekConversation } from '#client/assistant/shared/OrlekConversation.ts'

declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    /** Beside the field in which people write to the assistant: talking with it. */
    OrlekVoice: OrlekConversation
    /** Above a conversation with the assistant that is about a call: what it can do with what is said there. */
    OrlekMeeting: OrlekConversation
  }
}
