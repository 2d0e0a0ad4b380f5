import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'

/** A day, with the time if it is a moment, as the person reads the rest of the page. */
export function WorkDate({ value }: { value?: string | null }) {
  const { dayOf, instant } = useCrmFormatters()
  const { dayName } = useRecordDates()
  if (!value) return <span />
  const isMoment = value.includes('T')
  return (
    <time dateTime={value}>
      {dayName(isMoment ? dayOf(value) : value)} {isMoment && instant(value, { timeStyle: 'short' })}
    </time>
  )
}
