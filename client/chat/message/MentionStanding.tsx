import { use } from 'react'
import { useMentionPresence } from '#client/chat/message/useMentionPresence.ts'
import { useText } from '#client/chat/shared/message/copy.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { normalizeEmail } from '#common/access/principals.ts'

/** Says behind the name of somebody who is mentioned whether they are here: with a dot, or in words to those who have it read out. */
export function MentionStanding({ email }: { email: string }) {
  const t = useText()
  const address = normalizeEmail(email)
  const isMe = use(AuthContext)?.user?.email === address
  const isOnline = useMentionPresence(isMe ? '' : address)
  return (
    <>
      {isOnline && <span aria-hidden className="mention-online" />}
      <span className="sr-only"> · {isOnline || isMe ? t('Online') : t('Offline')}</span>
    </>
  )
}
