import { Suspense, useEffect } from 'react'
import { outgoingMessages } from '#client/chat/conversation/outgoing.ts'
import { followIncomingShares } from '#client/chat/incoming/followIncomingShares.ts'
import { shellPlugin } from '#client/core/native/shell.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'

const VoiceCall = lazyPage(() => import('#client/chat/dialogs/VoiceCall.tsx'), 'VoiceCall')

/** On every page, what was left behind is sent, and what was shared or asked for elsewhere finds its conversation. */
export default function ChatBehindPages() {
  useEffect(() => outgoingMessages.deliverAll(), [])
  useEffect(followIncomingShares, [])
  return (
    !!shellPlugin('RiridaCalls') && (
      <Suspense>
        <VoiceCall />
      </Suspense>
    )
  )
}
