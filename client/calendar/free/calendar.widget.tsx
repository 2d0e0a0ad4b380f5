import { useState } from 'react'
import { Link } from 'react-router'
import { useText } from '#client/calendar/free/copy.ts'
import { FreeStrip } from '#client/calendar/free/FreeStrip.tsx'
import { SharedTimeFinder } from '#client/calendar/free/SharedTimeFinder.tsx'
import { useFreeTime } from '#client/calendar/free/useFreeTime.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { UnreadWidget, WaitingWidget } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'

const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const

/** When the person has time next for something new. */
export default function FreeSlotWidget({ rows }: WidgetProps) {
  const t = useText()
  const { formatDate, dayOf } = useDates()
  const dayLabel = useDayLabel()
  const [isAnyTime, setIsAnyTime] = useState(false)
  const { slot, busy, now, today, timeZone, isLoading, error, reload } = useFreeTime(isAnyTime)
  if (error) return <UnreadWidget error={error} reload={reload} />
  if (isLoading) return <WaitingWidget />
  const start = slot && new Date(slot.start)
  return (
    <>
      {slot && start ? (
        <>
          <p className="free-slot">
            <b>
              {formatDate(start, clock)} – {formatDate(slot.end, clock)}
            </b>
            <small>{dayLabel(dayOf(start), today)}</small>
            <Button variant="secondary" size="sm" asChild>
              <Link to={createPageUrl('Calendar', { planSlot: start.toISOString() })}>{t('Reserve')}</Link>
            </Button>
          </p>
          {rows > 1 && <FreeStrip slot={slot} busy={busy} now={now} timeZone={timeZone} />}
        </>
      ) : (
        <p className="widget-note">{t('No free time in the next month.')}</p>
      )}
      {rows > 1 && (
        <div className="free-more">
          <Checkbox checked={isAnyTime} onChange={event => setIsAnyTime(event.target.checked)}>
            {t('Outside working hours')}
          </Checkbox>
          <SharedTimeFinder now={now} today={today} />
        </div>
      )}
    </>
  )
}
