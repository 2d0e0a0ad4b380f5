import '#client/crm/messaging/conversations/conversations.css'
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { ConversationRow } from '#client/crm/messaging/conversations/ConversationRow.tsx'
import { ConversationView } from '#client/crm/messaging/conversations/ConversationView.tsx'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { openTextDialog, readTextOptions } from '#client/crm/messaging/conversations/data.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useNamedConversation } from '#client/crm/records/shared/useNamedConversation.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import { CONVERSATION_CHANNELS } from '#common/crm/messaging/conversations/records.ts'

/** What customers read on their own page is reviewed in a section of its own. */
const channels = CONVERSATION_CHANNELS.filter(channel => channel !== 'PORTAL')

/** All that people have written to each other about a record. What waits for an answer is open at once, and stays open once it has one. */
export default function RecordConversations({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { id: record_id } = record
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmConversation', {
    query: { record_id, channel: channels },
    sort: '-last_at',
    limit: 20,
  })
  const texts = useAnswer(
    async () => (canEdit ? readTextOptions({ record_id, __fresh: true }) : undefined),
    ({ entity, id }) => id === record_id || entity === 'CrmCustomer' || entity === 'CrmConsent',
    `${record_id} ${canEdit}`,
  )
  const named = useNamedConversation()
  const [openedId, setOpenedId] = useState(named)
  const waitingId = records.find(({ is_waiting }) => is_waiting)?.id
  if (openedId === undefined && waitingId) setOpenedId(waitingId)
  return (
    <RecordBlock
      title={t('Conversations')}
      isDaily
      isWaiting={!records.length && isLoading}
      count={records.length || (!texts.answer?.sender_line && t('No messages yet.'))}
      actions={
        !!texts.answer?.sender_line && (
          <Button size="sm" variant="outline" onClick={() => openTextDialog({ record })}>
            {t('Send SMS')}
          </Button>
        )
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {records.length > 0 && (
        <ul className="crm-talk-record" ref={records.some(({ id }) => id === named) ? bringIntoSight : undefined}>
          {records.map(conversation => {
            const isOpen = conversation.id === openedId
            return (
              <ConversationRow
                key={conversation.id}
                conversation={conversation}
                isOpen={isOpen}
                open={id => setOpenedId(isOpen ? '' : id)}
              >
                {isOpen && (
                  <ConversationView
                    conversation={conversation}
                    canAnswer={canEdit}
                    about={<Slot name="ConversationNotice" with={{ conversation }} />}
                  />
                )}
              </ConversationRow>
            )
          })}
        </ul>
      )}
      {hasMore && (
        <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
          {t('Older chats')}
        </Button>
      )}
    </RecordBlock>
  )
}
