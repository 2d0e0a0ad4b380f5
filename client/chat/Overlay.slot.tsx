import { useEffect } from 'react'
import { outgoingMessages } from '#client/chat/conversation/outgoing.ts'

/** On every page, what was left behind is sent. */
export default function MessageDelivery() {
  useEffect(() => outgoingMessages.deliverAll(), [])
  return null
}
