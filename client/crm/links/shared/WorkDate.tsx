import { useMinute } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { daysBetween } from '#common/core/days.ts'

/** A day, with the time if it is a moment, as the person reads the rest of the page. */
export function WorkDate({ value }: { value?: string | null }) {
  const { dayOf, instant } = useCrmFormatters()
  const today = dayOf(useMinute() * 60_000)
  const dayLabel = useDayLabel()
  const dates = useRecordDates(today)
  if (!value) return <span />
  const isMoment = value.includes('T')
  const day = isMoment ? dayOf(value) : value
  return (
    <time dateTime={value}>
      {Math.abs(daysBetween(today, day)) < 2 ? dayLabel(day, today) : dates.day(day)}{' '}
      {isMoment && instant(value, { timeStyle: 'short' })}
    </time>
  )
}
