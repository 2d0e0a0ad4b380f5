import { type ReactNode, Suspense } from 'react'
import { useText } from '#client/chat/copy.ts'
import type { MessageGroup } from '#client/chat/message/groupMessages.ts'
import { MessageBubble } from '#client/chat/message/MessageBubble.tsx'
import { Said } from '#client/chat/shared/stream/Said.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useDates } from '#client/core/text/useDates.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { TextDirection } from '#common/core/text/letterDirection.ts'

const CallEventBubble = lazyPage(() => import('#client/calls/shared/CallEventBubble.tsx'), 'CallEventBubble')

interface MessageGroupViewProps {
  group: MessageGroup
  isOwn: boolean
  people: ReturnType<typeof usePeople>
  directions: ReadonlyMap<string, TextDirection>
  /** The message that the person came for. */
  anchorId: string | null
  /** Stands behind the time of an own message: how far it has got. */
  status?: (message: RecordOf<'ChatMessage'>) => ReactNode
  /** Without it there are no threads, as within one. */
  openThread?: (messageId: string) => void
}

/** What somebody has written without a break. Others stand at the side where lines begin, with their face. */
export function MessageGroupView({
  group,
  isOwn,
  people,
  directions,
  anchorId,
  status,
  openThread,
}: MessageGroupViewProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { name, avatar_url, partner_name } = people(group.sender)
  const time = ({ created_date, rule_name }: RecordOf<'ChatMessage'>) => (
    <>
      {rule_name && <span title={rule_name}>{t('Automation')} · </span>}
      {formatDate(created_date, { timeStyle: 'short' })}
    </>
  )
  return (
    <Said
      isOwn={isOwn}
      name={name}
      email={group.sender}
      workspaceId={group.messages[0]!.workspace_id}
      avatarUrl={avatar_url}
      time={
        <>
          {partner_name && (
            <>
              <bdi>{partner_name}</bdi>
              {' · '}
            </>
          )}
          {time(group.messages[0]!)}
        </>
      }
      end={
        isOwn &&
        !group.isUnfinished && (
          <>
            {time(group.messages.at(-1)!)}
            {status?.(group.messages.at(-1)!)}
          </>
        )
      }
      isContinued={group.isContinued}
    >
      {group.messages.map(message =>
        message.call ? (
          <div key={message.id} data-chat-message-id={message.id}>
            <Suspense>
              <CallEventBubble event={message.call} isMine={isOwn} nameOf={email => people(email).name} />
            </Suspense>
          </div>
        ) : (
          <MessageBubble
            key={message.id}
            message={message}
            isOwn={isOwn}
            direction={directions.get(message.id)}
            isAnchor={message.id === anchorId}
            people={people}
            openThread={openThread}
          />
        ),
      )}
    </Said>
  )
}
