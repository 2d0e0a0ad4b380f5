import { startTransition, useOptimistic } from 'react'
import { rememberQuickReaction } from '#client/chat/composer/emoji/quickReactions.ts'
import { useText } from '#client/chat/shared/message/copy.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { changeReaction, type Reacted } from '#common/chat/reactions.ts'

/**
 * The reactions to a message or comment, and how to react. That shows at once. `send` tells the server, and resolves when
 * the message at hand has changed.
 */
export function useReactions(message: Reacted, send: (emoji: string, isOn: boolean) => Promise<unknown>) {
  const t = useText()
  const email = useAuth().user?.email ?? ''
  const [reacted, foresee] = useOptimistic(message, (now, change: { emoji: string; isOn: boolean }) =>
    changeReaction(now, { ...change, email }, new Date().toISOString()),
  )
  const isOwn = (emoji: string) => !!reacted.reactions?.[emoji]?.includes(email)
  return {
    reacted,
    isOwn,
    /** Joins the others, or takes back one's own. */
    toggle: (emoji: string) => {
      const isOn = !isOwn(emoji)
      if (isOn) rememberQuickReaction(emoji)
      startTransition(async () => {
        foresee({ emoji, isOn })
        await attempt(() => send(emoji, isOn), { failed: t('Reaction was not saved') })
      })
    },
  }
}
export type MessageReactions = ReturnType<typeof useReactions>
