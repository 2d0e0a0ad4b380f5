import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { openConnections } from '#client/crm/messaging/channels/openChannels.ts'
import { ConversationRow } from '#client/crm/messaging/conversations/ConversationRow.tsx'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ChatChannel } from '#common/crm/messaging/conversations/records.ts'

type Conversation = RecordOf<'CrmConversation'>
type Narrowing = 'mine' | 'new'

/** More can hardly wait at once. Who has waited longer stands first. */
const MOST_WAITING = 200

interface ConversationListProps {
  channels: readonly ChatChannel[]
  /** What somebody looks for. */
  text: string
  openedId?: string
  open: (id: string) => void
}

/** All conversations on some channels that the person may read: first those that wait for an answer. */
export function ConversationList({ channels, text, openedId, open }: ConversationListProps) {
  const t = useText()
  const format = useCrmFormatters()
  const { user } = useAuth()
  const mayConnect = useCrmGate().access?.capabilities.configure
  const today = useCrmToday()
  const [narrowing, setNarrowing] = useState<Narrowing>()
  const fits = {
    mine: ({ answerer_email }: Conversation) => answerer_email === user?.email,
    new: ({ record_id }: Conversation) => !record_id,
  }
  const narrowed = {
    channel: [...channels],
    ...(narrowing === 'mine' && { answerer_email: user?.email ?? '' }),
    ...(narrowing === 'new' && { record_id: null }),
  }
  const waiting = useRecords('CrmConversation', {
    query: { channel: [...channels], is_waiting: true, is_hidden: null },
    text,
    sort: 'waiting_since',
    limit: MOST_WAITING,
  })
  const answered = useRecords('CrmConversation', {
    query: { ...narrowed, is_waiting: null, is_hidden: null },
    text,
    sort: '-last_at',
    limit: 50,
  })
  const first = narrowing ? waiting.records.filter(fits[narrowing]) : waiting.records
  const isOfToday = ({ last_at }: Conversation) => !!last_at && format.dayOf(last_at) === today
  // What was just answered here waits no more at once, and is found among the others a moment later.
  const { record: opened } = useRecord('CrmConversation', openedId)
  const isBetween =
    !!opened &&
    !opened.is_waiting &&
    !opened.is_hidden &&
    !narrowing &&
    !text &&
    channels.some(channel => channel === opened.channel) &&
    !answered.records.some(({ id }) => id === opened.id)
  const rows = isBetween ? [opened, ...answered.records] : answered.records
  const ofToday = rows.filter(isOfToday)
  const others = rows.filter(each => !isOfToday(each))
  const error = waiting.error ?? answered.error
  function reload() {
    waiting.reload()
    answered.reload()
  }

  const chip = (value: Narrowing | undefined, name: string) => {
    const count = value && waiting.records.filter(fits[value]).length
    return (
      <Chip aria-pressed={narrowing === value} count={count || undefined} onClick={() => setNarrowing(value)}>
        {name}
      </Chip>
    )
  }
  const group = (title: string, rows: readonly Conversation[], count?: number) =>
    rows.length > 0 && (
      <section aria-label={title}>
        <h2 data-waiting={count !== undefined || undefined}>
          {title} {count !== undefined && <span>{format.count(count)}</span>}
        </h2>
        <ul>
          {rows.map(row => (
            <ConversationRow key={row.id} conversation={row} isOpen={row.id === openedId} open={open} />
          ))}
        </ul>
      </section>
    )
  const isEmpty = !first.length && !rows.length
  return (
    <>
      <div className="crm-talk-chips">
        {chip(undefined, t('All'))}
        {chip('mine', t('Mine'))}
        {chip('new', t('Without a ticket'))}
      </div>
      <div className="crm-talk-rows">
        {isEmpty && (waiting.isLoading || answered.isLoading || error) ? (
          <UnreadRecords error={error} reload={reload} rowClassName="h-[52px] px-lg" />
        ) : (
          <>
            <ErrorNotice error={error} onRetry={reload} />
            {isEmpty && (
              <AppEmptyState
                illustration={<EmptyListDrawing />}
                title={narrowing || text ? t('Nothing fits these choices') : t('Nobody has written yet')}
                description={
                  !narrowing &&
                  !text &&
                  (mayConnect
                    ? t('Connect your website, WhatsApp, Telegram or Bale. Whoever writes there appears here.')
                    : t('Whoever writes by a connection of yours appears here.'))
                }
                action={
                  mayConnect &&
                  !narrowing &&
                  !text && (
                    <Button onClick={() => openConnections({ channel: channels[0]! })}>{t('Add a connection')}</Button>
                  )
                }
              />
            )}
            {group(t('Waiting for an answer'), first, first.length)}
            {group(t('Today'), ofToday)}
            {group(t('Earlier'), others)}
            {answered.hasMore && (
              <Button size="sm" variant="ghost" busy={answered.isLoading} onClick={answered.loadMore}>
                {t('Older chats')}
              </Button>
            )}
          </>
        )}
      </div>
    </>
  )
}
