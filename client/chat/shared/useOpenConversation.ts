import { useNavigate } from 'react-router'
import { textIn } from '#client/chat/copy.ts'
import { createDM, openSavedMessages } from '#client/chat/data.ts'
import { conversationList } from '#client/chat/shared/conversations.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Leads to conversations, from any page. */
export function useOpenConversation() {
  const navigate = useNavigate()
  const open = (channel: string) => navigate(chatUrl({ channel }))

  async function show(begin: Promise<{ channel: Conversation }>) {
    const { channel } = await begin
    conversationList.add(channel)
    await open(channel.id)
  }

  return {
    open,
    /** Opens the conversation with somebody. What fails is for the caller to show. */
    startDirectMessage: (email: string) => show(createDM({ userId: email.trim().toLowerCase() })),
    openSavedMessages: () =>
      attempt(() => show(openSavedMessages({})), { failed: textIn()('Saved Messages are unavailable') }),
  }
}
