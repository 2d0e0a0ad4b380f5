import { useMinute } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toDayKey } from '#common/core/days.ts'
import { sayAge } from '#common/core/text/durations.ts'

/** How long ago something was, as briefly as a column needs it: "4 min", "3 h", "Yesterday". */
export function useAge() {
  const { language } = useLanguage()
  const dayLabel = useDayLabel()
  const now = useMinute()
  return (moment: string | null | undefined) => {
    if (!moment) return ''
    const today = toDayKey(new Date(now * 60_000))
    const day = toDayKey(new Date(moment))
    if (day !== today) return dayLabel(day, today)
    const minutes = Math.max(now - Math.floor(Date.parse(moment) / 60_000), 1)
    return sayAge(minutes, language)
  }
}
