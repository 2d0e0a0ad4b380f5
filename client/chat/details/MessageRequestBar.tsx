import './MessageRequestBar.css'
import { useState } from 'react'
import { useText } from '#client/chat/lateCopy.ts'
import { messageRequestOf } from '#client/chat/messageRequest.ts'
import { useConversationActions } from '#client/chat/sidebar/useConversationActions.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { RiridaBan } from '#client/ui/icons/RiridaBan.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { Conversation } from '#common/chat/functions.ts'

type Action = 'accept' | 'block' | 'unblock'

/** Stands above the field as long as two people have not agreed to talk to each other. */
export default function MessageRequestBar({ channel }: { channel: Conversation }) {
  const t = useText()
  const actions = useConversationActions()
  const [busy, setBusy] = useState<Action>()
  const { isBlocked, isBlockedByMe, isIncoming } = messageRequestOf(channel, useAuth().user?.id)
  const Icon = isBlocked ? RiridaBan : RiridaPlainChat

  async function choose(action: Action) {
    setBusy(action)
    await actions.respond(channel, action)
    setBusy(undefined)
  }
  const button = (action: Action, label: string, variant?: 'secondary' | 'ghost') => (
    <Button
      size="sm"
      variant={variant}
      busy={busy === action}
      disabled={!!busy && busy !== action}
      onClick={() => void choose(action)}
    >
      {label}
    </Button>
  )
  return (
    <section className="chat-request" aria-label={t('Conversation privacy')} aria-busy={!!busy}>
      <Icon size={18} />
      <p>{isBlocked ? t('Messaging is blocked') : isIncoming ? t('Message request') : t('Waiting for acceptance')}</p>
      {!isBlocked && button('block', t('Block'), 'ghost')}
      {isIncoming && button('accept', t('Accept'))}
      {isBlockedByMe && button('unblock', t('Unblock'), 'secondary')}
    </section>
  )
}
