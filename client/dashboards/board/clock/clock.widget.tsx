import { cityLabel } from '#client/account/shared/cityNames.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ClockFace } from '#client/dashboards/board/clock/ClockFace.tsx'
import { useClocks } from '#client/dashboards/board/clock/useClocks.ts'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

/** What time it is where the others are. */
export default function WorldClocks({ widget }: WidgetProps) {
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const now = new Date(useMinute() * 60_000)
  const clocks = useClocks(widget)
  const length = clocks.length > 1 ? 'short' : 'long'
  return (
    <ul className="clocks" data-count={clocks.length}>
      {clocks.map(({ zone, face }) => {
        const [hour, minute] = clockIn(zone, now).time.split(':').map(Number) as [number, number]
        const digits = [hour, minute].map(value => formatNumber(value, language, { minimumIntegerDigits: 2 }))
        return (
          <li key={zone} className="clock">
            <ClockFace face={face} hour={hour} minute={minute} />
            <div>
              <b dir="ltr" className={face === 'flip' ? 'sr-only' : undefined}>
                {digits.join(':')}
              </b>
              <span title={zone}>{cityLabel(zone, language)}</span>
              <small>{formatDate(now, { timeZone: zone, weekday: length, day: 'numeric', month: length })}</small>
            </div>
          </li>
        )
      })}
    </ul>
  )
}
