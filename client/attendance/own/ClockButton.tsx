import { useText } from '#client/attendance/copy.ts'
import { useClock } from '#client/attendance/own/useClock.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

/** Begins and ends the person's work. */
export function ClockButton() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const minute = useMinute()
  const { work, isLoading, error, reload, isUnheard, isBusy, press } = useClock()
  if (error)
    return (
      <Button variant="outline" className="attendance-clock" onClick={reload}>
        {t('Try again')}
      </Button>
    )
  const minutes = work ? Math.max(0, minute - Math.floor(Date.parse(work.clock_in_at) / 60_000)) : 0
  const since = `${formatNumber(Math.floor(minutes / 60), language)}:${formatNumber(minutes % 60, language, { minimumIntegerDigits: 2 })}`
  return (
    <Button
      // Its place is taken before anybody knows what it will say.
      variant={work || isLoading ? 'secondary' : 'default'}
      disabled={isLoading}
      busy={isBusy}
      className="attendance-clock"
      onClick={() => void press()}
    >
      {work ? <i className="attendance-ember" /> : !isBusy && <RiridaClock size={16} />}
      <span>{isUnheard ? t('Try again') : work ? t('Clock out') : t('Clock in')}</span>
      <span className="attendance-time">
        {work ? since : formatDate(minute * 60_000, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })}
      </span>
    </Button>
  )
}
