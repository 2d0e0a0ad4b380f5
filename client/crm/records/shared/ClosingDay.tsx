/*
 * Shows the expected closing day of a record, or nothing where none is set, and marks it as late
 * by comparing it with the CRM's today.
 */
import '#client/crm/records/shared/ClosingDay.css'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { RecordOf } from '#common/core/records.ts'

/** When a deal is expected to close, in red once that has passed. */
export function ClosingDay({ record }: { record: RecordOf<'CrmRecord'> }) {
  const today = useCrmToday()
  const { day } = useRecordDates()
  const { expected_close, status } = record
  if (!expected_close) return null
  // The comparison is strict, so a deal due today is not late yet.
  const isLate = status === 'OPEN' && expected_close < today
  return (
    <time dateTime={expected_close} className={classNames('record-day', isLate && 'is-late')}>
      {day(expected_close)}
    </time>
  )
}
