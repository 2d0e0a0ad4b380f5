import { Suspense, useRef, useState } from 'react'
import type { Message } from '#client/chat/conversation/createMessageWindow.ts'
import type { usePeople } from '#client/chat/conversation/usePeople.ts'
import { useText } from '#client/chat/copy.ts'
import { addChatReaction } from '#client/chat/data.ts'
import { useLongPress } from '#client/chat/shared/composer/messageMenu/useLongPress.ts'
import { MessageText } from '#client/chat/shared/composer/MessageText.tsx'
import { ReactionButton } from '#client/chat/shared/composer/reactions/ReactionButton.tsx'
import { Reactions } from '#client/chat/shared/composer/reactions/Reactions.tsx'
import { useReactions } from '#client/chat/shared/composer/reactions/useReactions.ts'
import { FileTiles } from '#client/chat/shared/files/FileTiles.tsx'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import type { TextDirection } from '#client/ui/text/textDirection.ts'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

const MobileMessageMenu = lazyPage(
  () => import('#client/chat/shared/composer/messageMenu/MobileMessageMenu.tsx'),
  'MobileMessageMenu',
)

interface MessageBubbleProps {
  message: Message
  isOwn: boolean
  direction?: TextDirection
  /** The person came for it. */
  isAnchor: boolean
  people: ReturnType<typeof usePeople>
  /** Without it there are no threads, as within one. */
  openThread?: (messageId: string) => void
}

/** One message, with what can be done with it: beside it for a mouse, and in a menu for a finger that stays on it. */
export function MessageBubble({ message, isOwn, direction, isAnchor, people, openThread }: MessageBubbleProps) {
  const t = useText()
  const {
    id,
    workspace_id,
    body_rich,
    attachments = [],
    edited_at,
    last_reply_number: replies = 0,
    thread_emails = [],
  } = message
  const reactions = useReactions(message, (emoji, isOn) => addChatReaction({ messageId: id, emoji, isOn }))
  const bubble = useRef<HTMLDivElement>(null)
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  const longPress = useLongPress(() => setIsMenuOpen(true))
  const reply = openThread && { label: t('Reply in thread'), onSelect: () => openThread(id) }
  const copy = () =>
    void attempt(() => writeClipboardText(toMentionPlainText(body_rich)), { failed: t('The text was not copied') })
  return (
    <>
      <div className="chat-bubble-line">
        <div
          ref={bubble}
          {...longPress}
          id={`message-${id}`}
          className="chat-bubble"
          dir={direction}
          data-chat-message-id={id}
          data-anchor={isAnchor || undefined}
        >
          {body_rich && <MessageText body={body_rich} workspaceId={workspace_id} />}
          <FileTiles files={attachments} isLarge />
          {edited_at && <span className="chat-time"> {t('edited')}</span>}
        </div>
        <ReactionButton reactions={reactions} />
        {reply && (
          <RiridaIconButton label={reply.label} onClick={reply.onSelect}>
            <RiridaReply size={16} className="rtl:-scale-x-100" />
          </RiridaIconButton>
        )}
      </div>
      <Reactions reactions={reactions} workspaceId={workspace_id} />
      {openThread && replies > 0 && (
        <button type="button" className="chat-thread-link" onClick={() => openThread(id)}>
          <span className="flex">
            {thread_emails.slice(0, 3).map(email => (
              <Face key={email} name={people(email).name} src={people(email).avatar_url} size={20} />
            ))}
          </span>
          {replies === 1 ? t('1 reply') : t('{0} replies', replies)}
        </button>
      )}
      {isMenuOpen && (
        <Suspense>
          <MobileMessageMenu
            source={() => bubble.current!}
            isOwn={isOwn}
            onReact={reactions.toggle}
            actions={[
              ...(reply ? [{ ...reply, icon: <RiridaReply className="rtl:-scale-x-100" /> }] : []),
              ...(body_rich ? [{ label: t('Copy text'), icon: <RiridaCopy />, onSelect: copy }] : []),
            ]}
            onClose={() => setIsMenuOpen(false)}
          />
        </Suspense>
      )}
    </>
  )
}
