import { useMemo } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { useClock } from '#client/attendance/own/useClock.ts'
import { useWellbeingSettings } from '#client/attendance/shared/useWellbeingSettings.ts'
import { useMyWorkIntervals } from '#client/calendar/shared/useMyWorkIntervals.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute, useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { isOk } from '#common/attendance/wellbeingSettings.ts'
import { addDays } from '#common/core/days.ts'

/** How it is with the person's own day: away, at work, well, or nothing yet. */
export default function RollcallWidget() {
  const t = useText()
  const { formatDate } = useDates()
  const email = useAuth().user?.email ?? ''
  const today = useToday()
  const now = useMinute() * 60_000
  const [from, to] = useMemo(
    () => [today, addDays(today, 1)].map(day => new Date(`${day}T00:00`).toISOString()),
    [today],
  )
  const intervals = useMyWorkIntervals(from!, to!)
  const { settings } = useWellbeingSettings()
  const { work, isLoading, error, reload } = useClock()
  const { records: said } = useRecords('AvailabilityRecord', { query: { employee_email: email }, limit: 1 })
  const leave = intervals?.leave.find(({ start_at, end_at }) => Date.parse(start_at) <= now && Date.parse(end_at) > now)
  const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
  const state = leave
    ? t('On leave')
    : work
      ? t('Clocked in at {0}', formatDate(work.clock_in_at, clock))
      : isOk(said[0]?.last_ok_at, settings, now)
        ? t('Checked in')
        : t('Not clocked in yet')
  return (
    <WidgetContent from={{ isLoading, error, reload }} isFilled={!isLoading && !error} empty="">
      <WidgetRow to={createPageUrl('Attendance')} title={state} />
    </WidgetContent>
  )
}
