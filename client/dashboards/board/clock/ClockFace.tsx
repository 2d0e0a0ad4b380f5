import '#client/dashboards/board/clock/clock.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { RiridaSun } from '#client/ui/icons/RiridaSun.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { WidgetClock } from '#common/dashboards/simple/widgets.ts'

interface ClockFaceProps {
  face: WidgetClock['face']
  hour: number
  minute: number
}

const turned = (degrees: number) => `rotate(${degrees} 50 50)`
const steps = (count: number) => Array.from({ length: count }, (_, at) => at)

/** A time as a picture, in one of three ways. */
export function ClockFace({ face, hour, minute }: ClockFaceProps) {
  const { language } = useLanguage()
  const digits = (value: number) => formatNumber(value, language, { minimumIntegerDigits: 2 })
  if (face === 'flip')
    return (
      <span dir="ltr" className="clock-face clock-flip" aria-hidden>
        <b>{digits(hour)}</b>
        <b>{digits(minute)}</b>
      </span>
    )
  if (face === 'dial') {
    const Sky = hour >= 6 && hour < 18 ? RiridaSun : RiridaMoon
    return (
      <span className="clock-face" aria-hidden>
        <svg viewBox="0 0 100 100">
          <circle cx="50" cy="50" r="48" />
          {steps(24).map(at => (
            <path key={at} d={at % 6 ? 'M50 5v4' : 'M50 5v8'} transform={turned(at * 15)} />
          ))}
          <text x="50" y="29">
            {digits(0)}
          </text>
          <text x="50" y="84">
            {digits(12)}
          </text>
          <path className="clock-minute" d="M50 50V12" transform={turned((hour + minute / 60) * 15)} />
        </svg>
        <Sky size={16} />
      </span>
    )
  }
  return (
    <span className="clock-face" aria-hidden>
      <svg viewBox="0 0 100 100">
        <circle cx="50" cy="50" r="48" />
        {steps(60).map(at => (
          <path
            key={at}
            className={at % 5 ? 'clock-fine' : undefined}
            d={at % 5 ? 'M50 5v3' : 'M50 5v6'}
            transform={turned(at * 6)}
          />
        ))}
        {[12, 3, 6, 9].map((number, at) => (
          <text key={number} x={[50, 81, 50, 19][at]} y={[26, 54.5, 84, 54.5][at]}>
            {formatNumber(number, language)}
          </text>
        ))}
        <path className="clock-hour" d="M50 50V29" transform={turned(hour * 30 + minute / 2)} />
        <path className="clock-minute" d="M50 50V16" transform={turned(minute * 6)} />
      </svg>
    </span>
  )
}
