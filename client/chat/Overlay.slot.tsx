import { useEffect } from 'react'
import { outgoingMessages } from '#client/chat/conversation/outgoing.ts'
import { followIncomingShares } from '#client/chat/incoming/followIncomingShares.ts'

/** On every page, what was left behind is sent, and what was shared from elsewhere finds its conversation. */
export default function ChatBehindPages() {
  useEffect(() => outgoingMessages.deliverAll(), [])
  useEffect(followIncomingShares, [])
  return null
}
