import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { assignInbound } from '#client/crm/messaging/panels/data.ts'
import { useRecordLevels } from '#client/crm/records/shared/useRecordLevel.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Names the closed ticket about which somebody had written before: often it is that again, and can go on there. */
export function FormerTicket({ conversation }: { conversation: RecordOf<'CrmConversation'> }) {
  const t = useText()
  const levelOf = useRecordLevels()
  const { id: conversation_id, record_id, former_ticket_id } = conversation
  const { record: ticket } = useRecord('CrmRecord', record_id ? undefined : (former_ticket_id ?? undefined))
  if (!ticket || ticket.archived_at) return null
  const { id, title } = ticket
  const goOn = () =>
    attempt(() => assignInbound({ conversation_id, record_id: id }), { failed: t('“{0}” was not changed', title) })
  return (
    <div className="mb-sm">
      <Notice
        tone="info"
        action={
          levelOf(ticket).canEdit && (
            <Button variant="link" onClick={() => void goOn()}>
              {t('Open it again for this')}
            </Button>
          )
        }
      >
        {t('They have written before, about a ticket that was closed:')}{' '}
        <Link className="underline" to={createPageUrl('CRM', { section: 'tickets', record: id })}>
          <bdi>{title}</bdi>
        </Link>
      </Notice>
    </div>
  )
}
