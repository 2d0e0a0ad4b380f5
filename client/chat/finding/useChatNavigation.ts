import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { useRecord } from '#client/core/data/useRecord.ts'

interface Place {
  channel?: string
  thread?: string
  message?: string
}

/** Where the way back leads to from an entry of the browser's history. */
interface ChatEntry {
  mobileChatParent?: string
}

/**
 * On a phone the list, a conversation and a thread are screens of their own, and the way back climbs from one to the next,
 * wherever somebody has come from.
 */
export function useChatNavigation(isPhone: boolean, { channel, thread, message }: Place) {
  const navigate = useNavigate()
  const state = useLocation().state as ChatEntry | null
  const before = useRef<Place>(null)
  const parent = chatUrl(thread ? { channel } : {})
  const isKnown = !!state?.mobileChatParent

  useEffect(() => {
    const last = before.current
    before.current = { channel, thread }
    if (!isPhone || !channel || isKnown) return
    const address = chatUrl({ channel, thread, message })
    const entry = { state: { ...state, mobileChatParent: parent } }
    const hasClimbed = last && (thread ? last.channel === channel : !last.channel)
    if (hasClimbed) return void navigate(address, { replace: true, ...entry })
    void navigate(chatUrl({}), { replace: true })
    if (thread) void navigate(parent, { state: { mobileChatParent: chatUrl({}) } })
    void navigate(address, entry)
  }, [isPhone, channel, thread, message, parent, isKnown, state, navigate])

  // A reply is read in its thread.
  const { record: wanted } = useRecord('ChatMessage', thread ? undefined : message)
  const root = wanted?.channel_id === channel ? wanted?.parent_message_id : undefined
  useEffect(() => {
    if (!root) return
    void navigate(chatUrl({ channel }), { replace: true, state: { mobileChatParent: chatUrl({}) } })
    void navigate(chatUrl({ channel, thread: root, message }))
  }, [root, channel, message, navigate])

  return {
    /** One level up. */
    back: () => void (isPhone && isKnown ? navigate(-1) : navigate(parent, { replace: true })),
  }
}
