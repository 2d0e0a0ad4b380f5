import '#client/crm/messaging/conversations/conversations.css'
import type { ReactNode } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { FormerTicket } from '#client/crm/messaging/conversations/FormerTicket.tsx'
import { ReplyField } from '#client/crm/messaging/conversations/ReplyField.tsx'
import { WrittenMessages } from '#client/crm/messaging/conversations/WrittenMessages.tsx'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { Avatar } from '#client/ui/kit/Avatar.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { channelNames } from '#common/crm/messaging/conversations/channels.ts'
import { hasVisitorLeft } from '#common/crm/messaging/conversations/records.ts'

interface ConversationViewProps {
  conversation: RecordOf<'CrmConversation'>
  /** Stands before the name, such as the way back. */
  before?: ReactNode
  /** What can be done with it, at the end of its head. */
  actions?: ReactNode
  /** What the channel has to say above the field in which people answer. */
  about?: ReactNode
  canAnswer?: boolean
  /** Why nobody can answer there, if the page around it doesn't say that. */
  closedBecause?: string
}

/** What one person and the business have written to each other on a channel. The last words stand at the field in which they are answered. */
export function ConversationView({
  conversation,
  before,
  actions,
  about,
  canAnswer = true,
  closedBecause,
}: ConversationViewProps) {
  const t = useText()
  const { language } = useLanguage()
  const { id, label, channel } = conversation
  useMinute() // a session may end meanwhile
  const search = { query: { conversation_id: id }, sort: '-created_date', limit: 50 } as const
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmMessage', search)
  const { record: inbox } = useRecord('CrmInbox', conversation.inbox_id ?? undefined)
  const name = label || t('Visitor')
  return (
    <section className="crm-talk-pane" aria-label={name}>
      <header className="crm-talk-head">
        {before}
        <StrangerFace name={label} size={36} />
        <div className="min-w-0 flex-1">
          <h2 className="truncate">
            <bdi className="block truncate">{name}</bdi>
          </h2>
          <p className="truncate type-caption text-muted">
            {pickLanguageText(language, ...channelNames[channel])}
            {!!inbox?.name && (
              <>
                {' · '}
                <bdi>{inbox.name}</bdi>
              </>
            )}
            {!!conversation.phone && (
              <>
                {' · '}
                <bdi dir="ltr">{conversation.phone}</bdi>
              </>
            )}
          </p>
        </div>
        {actions}
      </header>
      <FormerTicket conversation={conversation} />
      <div className="crm-talk-scroll">
        <div>
          {hasMore && (
            <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
              {t('Older messages')}
            </Button>
          )}
          {!records.length && (isLoading || error) ? (
            <UnreadRecords error={error} reload={reload} />
          ) : (
            <WrittenMessages channel={channel} messages={records.toReversed()} canChange={canAnswer} />
          )}
        </div>
      </div>
      {!canAnswer && !!closedBecause && (
        <footer className="crm-talk-foot">
          <Notice>{closedBecause}</Notice>
        </footer>
      )}
      {canAnswer && (
        <footer className="crm-talk-foot">
          {hasVisitorLeft(conversation) ? (
            <Notice>{t('The visitor has left the website, and would not read an answer here.')}</Notice>
          ) : (
            <>
              {about}
              <ReplyField key={id} conversation={conversation} />
            </>
          )}
        </footer>
      )}
    </section>
  )
}

/** Nothing is known of most visitors. */
export const StrangerFace = ({ name, size }: { name: string; size: number }) =>
  name ? (
    <Face name={name} size={size} />
  ) : (
    <Avatar size={size}>
      <RiridaUser size={Math.round(size * 0.55)} aria-hidden />
    </Avatar>
  )
