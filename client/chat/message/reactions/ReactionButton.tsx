import { EmojiButton } from '#client/chat/composer/emoji/EmojiButton.tsx'
import type { MessageReactions } from '#client/chat/message/reactions/useReactions.ts'
import { useText } from '#client/chat/shared/message/copy.ts'
import { RiridaSmilePlus } from '#client/ui/icons/RiridaSmilePlus.ts'

/** Stands beside a message, and offers what the person reacts with most. */
export function ReactionButton({ reactions, isSeen }: { reactions: MessageReactions; isSeen: boolean }) {
  const t = useText()
  return (
    <EmojiButton label={t('React')} isReaction onSelect={reactions.toggle}>
      {isSeen && <RiridaSmilePlus size={16} />}
    </EmojiButton>
  )
}
