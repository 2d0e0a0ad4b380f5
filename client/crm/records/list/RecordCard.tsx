import '#client/ui/table/Board.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { RecordAmount, RecordOwner } from '#client/crm/records/list/RecordFacts.tsx'
import { useRecordList } from '#client/crm/records/list/recordListContext.ts'
import { ClosingDay } from '#client/crm/records/shared/ClosingDay.tsx'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { placeOfRecord } from '#client/crm/records/shared/recordGroups.ts'
import type { RecordOf } from '#common/core/records.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** What a card says of a record, whichever kind that is. It stands in a link. */
export function RecordCard({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { today, queues, isFlat, places } = useRecordList()
  const customer = useCustomerName(record.customer_id)
  const { priority, queue_id } = record
  const line = [
    isFlat && places.find(({ id }) => id === placeOfRecord(record))?.label,
    priority && recordStatusLabel(priority, language),
    queue_id && queues.get(queue_id),
  ]
    .filter(Boolean)
    .join(' · ')
  return (
    <>
      <span dir="auto" className="board-title ltr:text-left rtl:text-right">
        {record.title || t('Restricted title')}
      </span>
      <span className="record-customer">
        <bdi className="truncate">{customer}</bdi>
      </span>
      <span className="record-card-end">
        <span className="board-facts">
          <RecordAmount amount={record.amount} currency={record.currency} />
          <ClosingDay record={record} today={today} />
          {line && <span className="record-line">{line}</span>}
        </span>
        <RecordOwner email={record.owner_email} />
      </span>
    </>
  )
}
