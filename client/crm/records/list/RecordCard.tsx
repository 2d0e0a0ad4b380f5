import '#client/ui/table/Board.css'
import { memo } from 'react'
import { useText } from '#client/crm/records/list/copy.ts'
import { RecordAmount, RecordOwner } from '#client/crm/records/list/RecordFacts.tsx'
import { ClosingDay } from '#client/crm/records/shared/ClosingDay.tsx'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import type { RecordOf } from '#common/core/records.ts'

interface RecordCardProps {
  record: RecordOf<'CrmRecord'>
  /** What else there is to say. */
  line?: string
}

/** What a card says of a record, whichever kind that is. It stands in a link. */
export const RecordCard = memo(function RecordCard({ record, line }: RecordCardProps) {
  const t = useText()
  const customer = useCustomerName(record.customer_id)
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
          <ClosingDay record={record} />
          {line && <span className="record-line">{line}</span>}
        </span>
        <RecordOwner email={record.owner_email} />
      </span>
    </>
  )
})
