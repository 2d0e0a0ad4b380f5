import { useState } from 'react'
import { useNavigate } from 'react-router'
import { minimize } from '#client/calls/call/calls.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { lastWordsOf } from '#common/chat/lastWordsOf.ts'

/** The conversation that people talk in, and what somebody else has written there since the call covers it. */
export function useConversation(channelId: string) {
  const { user } = useAuth()
  const navigate = useNavigate()
  const channel = useConversations().conversations.find(({ id }) => id === channelId)
  const { language } = useLanguage()
  const { last_message_number: number = 0, last_message_sender: sender } = channel ?? {}
  const text = lastWordsOf(channel ?? {}, language)
  const [seen, setSeen] = useState<number>()
  if (channel && seen === undefined) setSeen(number)
  const isNew = seen !== undefined && number > seen && !!sender && sender !== user?.email
  function open() {
    minimize()
    void navigate(createPageUrl('Chat', { channel: channelId }))
  }
  return { open, news: isNew ? { number, sender, text } : undefined }
}
