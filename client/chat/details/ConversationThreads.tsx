import { useState } from 'react'
import { Link } from 'react-router'
import { useText } from '#client/chat/details/copy.ts'
import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { countReplies } from '#common/chat/countUnread.ts'
import type { Conversation } from '#common/chat/functions.ts'

const FEW = 3
const PAGE = 40

/** The messages of a conversation that have replies, the last answered first. */
export function ConversationThreads({ channel }: { channel: Conversation }) {
  const t = useText()
  const momentLabel = useMomentLabel()
  const people = usePeople(channel)
  const [limit, setLimit] = useState(FEW)
  const { records, isLoading } = useRecords(
    'ChatMessage',
    {
      query: { channel_id: channel.id, has_replies: true },
      sort: '-last_reply_at',
      limit: limit + 1,
      projection: 'shown',
    },
    { workspaceId: channel.workspace_id ?? undefined },
  )
  if (!records.length) return null
  return (
    <section>
      <div className="chat-details-line">
        <h4>{t('Replies')}</h4>
      </div>
      <ul>
        {records.slice(0, limit).map(message => {
          const { id, sender_id, last_reply_at, created_date } = message
          const { name, avatar_url } = people(sender_id)
          const words = messagePreview(message)
          const count = countReplies(message)
          return (
            <li key={id}>
              <Link to={chatUrl({ channel: channel.id, thread: id })} className="chat-details-thread">
                <Face name={name} src={avatar_url} size={24} />
                <span>
                  <bdi>{name}</bdi>
                  <bdi className="line-clamp-3" dir={detectTextDirection(words)}>
                    {words}
                  </bdi>
                  <small>
                    {count === 1 ? t('1 reply') : t('{0} replies', count)} ·{' '}
                    {momentLabel(last_reply_at ?? created_date)}
                  </small>
                </span>
              </Link>
            </li>
          )
        })}
      </ul>
      {records.length > limit && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={() => setLimit(limit < PAGE ? PAGE : limit + PAGE)}>
          {t('Show older ones')}
        </Button>
      )}
    </section>
  )
}
