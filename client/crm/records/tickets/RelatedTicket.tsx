import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { recordPlaces } from '#client/crm/records/shared/recordGroups.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { type Composition, openCompositionUndo } from '#client/crm/records/tickets/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

interface RelatedTicketProps {
  /** The ticket on whose page it stands. */
  record: RecordOf<'CrmRecord'>
  ticket: RecordOf<'CrmRecord'>
  operation: Composition['operation']
  /** It was merged into the other one or split off from it, and not the other way round. */
  isPart?: boolean
  /** What it is for the other one, where nothing else says so. */
  label?: string
}

/** A ticket on the page of the one into which it was merged, or from which it was split off, and the other way round. */
export function RelatedTicket({ record, ticket, operation, isPart, label }: RelatedTicketProps) {
  const t = useText()
  const { language } = useLanguage()
  const [part, whole] = isPart ? [ticket, record] : [record, ticket]
  const { canEdit } = useRecordLevel(part)
  const place = recordPlaces('TICKET', [], language).find(({ id }) => id === ticket.status)
  return (
    <li className="flex min-h-row items-center gap-sm">
      <StatusProgressCircle status={place?.look} size={16} aria-hidden />
      <span className="flex min-w-0 flex-1 flex-wrap gap-x-md">
        <Link
          to={createPageUrl('CRM', { section: 'tickets', record: ticket.id })}
          dir="auto"
          className="max-w-full truncate hover:underline"
        >
          {ticket.title}
        </Link>
        <span className="text-muted">{joinFacts([label, ticket.archived_at ? t('Archived') : place?.label])}</span>
      </span>
      {canEdit && (
        <Button
          size="sm"
          variant="ghost"
          onClick={() => openCompositionUndo({ operation, part_id: part.id, whole_id: whole.id })}
        >
          {t('Undo')}
        </Button>
      )}
    </li>
  )
}
