import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/channels/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** So long after the customer's last message WhatsApp takes free text. */
const OPEN_MS = 24 * 3_600_000

interface ConversationNoticeProps {
  conversation: RecordOf<'CrmConversation'>
}

/** What people have to know of a channel before they answer there. */
export default function ConversationNotice({ conversation: { id, channel, channel_id } }: ConversationNoticeProps) {
  const t = useText()
  const { record: connection } = useRecord('CrmChannel', channel_id ?? undefined)
  if (
    connection &&
    channel !== 'WEBSITE' &&
    (!connection.enabled || connection.archived || connection.last_error === 'REFUSED')
  )
    return <Notice>{t('“{0}” is not connected at the moment: answers do not leave.', connection.name)}</Notice>
  return channel === 'WHATSAPP' ? <FreeTextTime conversationId={id} /> : null
}

function FreeTextTime({ conversationId }: { conversationId: string }) {
  const t = useText()
  const { instant } = useCrmFormatters()
  const now = useMinute() * 60_000
  const query = { conversation_id: conversationId, authorship: 'CUSTOMER' } as const
  const { records } = useRecords('CrmMessage', { query, sort: '-created_date', limit: 1 })
  const [last] = records
  if (!last) return null
  const end = Date.parse(last.written_at ?? last.created_date) + OPEN_MS
  const until = instant(new Date(end).toISOString())
  return end < now ? (
    <Notice>
      {t('WhatsApp takes free text only within 24 hours of the customer’s last message. That was over at {0}.', until)}
    </Notice>
  ) : (
    <p className="mb-sm type-caption text-muted">{t('WhatsApp takes free text until {0}.', until)}</p>
  )
}
