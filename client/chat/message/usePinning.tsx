import { pinChatMessage, unpinChatMessage } from '#client/chat/data.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'

/** Keeps a message at hand for everybody, or no longer. The latter can be taken back for a moment. */
export function usePinning() {
  const t = useText()
  const pin = (messageId: string) =>
    attempt(() => pinChatMessage({ messageId }), { failed: t('The message was not pinned') })
  const unpin = (messageId: string) =>
    attempt(() => unpinChatMessage({ messageId }), {
      failed: t('The message was not unpinned'),
      done: {
        title: t('Message unpinned.'),
        duration: 5000,
        action: <ToastAction onClick={() => void pin(messageId)}>{t('Undo')}</ToastAction>,
      },
    })
  return { pin, unpin }
}
