import { usePreference } from '#client/core/device/usePreference.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'

/** The address of a conversation, or of a message or thread in it. */
export const chatUrl = (place: { channel?: string; thread?: string; message?: string }) => createPageUrl('Chat', place)

const readId = (stored: unknown) => (typeof stored === 'string' ? stored : '')

/** Where the person was last. */
export const useLastConversation = () => usePreference('ririda:last-conversation', readId)
