import { useMinute } from '#client/core/text/clock.ts'
import { defineCopy } from '#client/core/text/defineCopy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { sayAge } from '#common/core/text/durations.ts'

const { useText } = defineCopy({ 'Just now': ['همین حالا', 'Az önce'] })

/** How long ago something was changed, opened or done: "4 min", "3 h", "Yesterday", "13 Dec". It goes on while the page stays open. */
export function useAgeLabel() {
  const t = useText()
  const { language } = useLanguage()
  const { dayOf } = useDates()
  const dayLabel = useDayLabel()
  const now = useMinute()
  return (moment: string | null | undefined) => {
    const date = new Date(moment ?? NaN)
    if (Number.isNaN(date.getTime())) return ''
    const [day, today] = [dayOf(date), dayOf(now * 60_000)]
    const minutes = now - Math.floor(date.getTime() / 60_000)
    // At midnight, what was done a minute ago is not "Yesterday" yet.
    if (day !== today && Math.abs(minutes) >= 60) return dayLabel(day, today)
    return minutes < 1 ? t('Just now') : sayAge(minutes, language)
  }
}
