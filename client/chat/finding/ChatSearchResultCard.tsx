/*
 * Shows one found message as a button with its sender, time and the passage that fits, the
 * matching words marked. Pressing it calls `open`, which the menu beside it also uses to lead to
 * the message. The code of that menu is loaded late, through `useLateLayer`, and a right click on
 * the card can ask for it too.
 */
import { Suspense, useEffect, useRef } from 'react'
import { chatSearchSnippet } from '#client/chat/finding/chatSearchSnippet.ts'
import { useText } from '#client/chat/finding/copy.ts'
import { FoundMessageMenu, loadFoundMessageMenu } from '#client/chat/finding/FoundMessageMenu.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { RiridaMessageReply } from '#client/ui/icons/RiridaMessageReply.ts'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { countReplies } from '#common/chat/countUnread.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { markWords } from '#common/core/markWords.ts'
import type { RecordOf } from '#common/core/records.ts'

interface ChatSearchResultCardProps {
  message: RecordOf<'ChatMessage'>
  /** What somebody has looked for. */
  text: string
  people: ReturnType<typeof usePeople>
  channel: Conversation
  /** They are there. */
  isActive: boolean
  open: () => void
}

/** A message that was found, with the passage that fits. */
export function ChatSearchResultCard({ message, text, people, channel, isActive, open }: ChatSearchResultCardProps) {
  const t = useText()
  const { formatDate } = useDates()
  const card = useRef<HTMLButtonElement>(null)
  const menu = useLateLayer(loadFoundMessageMenu)
  useEffect(() => {
    // With `nearest` the list moves only as far as needed, and not at all if the card is in full
    // view. The effect runs after the button is in the page, so the ref is set by then.
    if (isActive) card.current!.scrollIntoView({ block: 'nearest' })
  }, [isActive])

  const { sender_id, created_date, parent_message_id } = message
  const { name, avatar_url } = people(sender_id)
  const snippet = chatSearchSnippet(message, text)
  // An answer within a thread offers to open that thread instead of counting. Other messages show
  // a line only from 1 reply on, with a wording of its own for exactly 1.
  const replies = parent_message_id ? 0 : countReplies(message)
  // The menu has its own button, so it stands next to the card's button and not inside it, as HTML
  // does not allow buttons to be nested.
  return (
    <div className="chat-search-found" onContextMenu={event => void menu.openSoon(event)}>
      <button ref={card} type="button" className="chat-search-result" aria-current={isActive} onClick={open}>
        <Face name={name} src={avatar_url} size={24} />
        <span>
          <span className="chat-search-who">
            <bdi>{name}</bdi> <time dateTime={created_date}>{formatDate(created_date, { timeStyle: 'short' })}</time>
          </span>
          <bdi className="line-clamp-3" dir={detectTextDirection(snippet)}>
            {markWords(snippet, text).map(({ text, isMatch }, at) => (isMatch ? <mark key={at}>{text}</mark> : text))}
          </bdi>
          {(parent_message_id || replies > 0) && (
            <small>
              <RiridaMessageReply size={14} />
              {parent_message_id ? t('Open thread') : replies === 1 ? t('1 reply') : t('{0} replies', replies)}
            </small>
          )}
        </span>
      </button>
      <Suspense>
        <FoundMessageMenu {...{ message, channel, people, menu }} show={open} />
      </Suspense>
    </div>
  )
}
