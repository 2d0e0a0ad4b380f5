/*
 * Lists the tickets tied to this one by a split or a merge and offers to do either. The ties are
 * stored on the part, so the ticket this one came from is read through its own split_from, while
 * those that came from it or went into it are found by searching for its id. All of them are drawn
 * by RelatedTicket, which also offers the undo. Where this ticket itself was merged to is not
 * listed here; MergedTicket shows that.
 */
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { openTicketMerge, openTicketSplit } from '#client/crm/records/tickets/data.ts'
import { RelatedTicket } from '#client/crm/records/tickets/RelatedTicket.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { crmErrorMessage } from '#client/ui/requests/crmErrorMessage.ts'

/**
 * Shared by both searches, which load 20 each and go on separately. That is why there can be two
 * buttons for loading more, one for each list.
 */
const listed = { sort: '-updated_date', projection: 'row', limit: 20 } as const

/** Tickets that were merged into this one or split off from it, and the way to do either. */
export default function TicketCompositionPanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { isLocked } = useFieldAccess()
  const { id: record_id, split_from, merged_into } = record
  const merged = useRecords('CrmRecord', { query: { merged_into: record_id }, ...listed })
  const split = useRecords('CrmRecord', { query: { split_from: record_id }, ...listed })
  const { record: origin } = useRecord('CrmRecord', split_from, { projection: 'row' })
  const isFilled = !!origin || merged.records.length + split.records.length > 0
  // A merge closes this ticket, so it is offered only if the status may be changed, and only once,
  // as a ticket holds a single merged_into. Splitting needs neither and stays open to a ticket
  // that was merged.
  const actions = canEdit && (
    <>
      <Button size="sm" variant="ghost" onClick={() => openTicketSplit({ record_id })}>
        {t('Split')}
      </Button>
      {!merged_into && !isLocked('status') && (
        <Button size="sm" variant="ghost" onClick={() => openTicketMerge({ record_id })}>
          {t('Merge')}
        </Button>
      )}
    </>
  )
  // The origin is passed without isPart because here this ticket is the part. In both other lists
  // the listed ticket is the part, and the undo has to name the right one. The index serves as key
  // for the notices and buttons since the array is always merged, then split. Errors stand outside
  // the list, so they show even if it is empty.
  return (
    <RecordBlock title={t('Ticket split and merge')} actions={actions} isWaiting={merged.isLoading || split.isLoading}>
      {[merged, split].map(
        ({ error, reload }, at) =>
          error && (
            <Notice key={at} tone="danger" onRetry={reload}>
              {crmErrorMessage(error)}
            </Notice>
          ),
      )}
      {isFilled && (
        <ul>
          {origin && <RelatedTicket record={record} ticket={origin} operation="SPLIT" label={t('Original ticket')} />}
          {merged.records.map(part => (
            <RelatedTicket
              key={part.id}
              record={record}
              ticket={part}
              isPart
              operation="MERGE"
              label={t('Merged ticket')}
            />
          ))}
          {split.records.map(part => (
            <RelatedTicket
              key={part.id}
              record={record}
              ticket={part}
              isPart
              operation="SPLIT"
              label={t('Split off')}
            />
          ))}
        </ul>
      )}
      {[merged, split].map(
        ({ hasMore, isLoading, loadMore }, at) =>
          hasMore && (
            <Button key={at} size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
              {t('Load more')}
            </Button>
          ),
      )}
    </RecordBlock>
  )
}
