/*
 * Turns a moment into a short label: the day's name for other days, minutes or hours for today,
 * nothing without a readable moment.
 */
import { useMinute } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { toDayKey } from '#common/core/days.ts'
import { sayAge } from '#common/core/text/durations.ts'

/** How long ago something was: "4 min", "3 h", "Yesterday". It goes on while the page stays open. */
export function useAgeLabel(moment: string | null | undefined, today: string) {
  const t = useText()
  const { language } = useLanguage()
  const dayLabel = useDayLabel()
  const now = useMinute()
  // A missing moment becomes an invalid date here, so it ends in the same empty label as
  // unreadable text.
  const date = new Date(moment ?? NaN)
  if (Number.isNaN(date.getTime())) return ''
  const day = toDayKey(date)
  if (day !== today) return dayLabel(day, today)
  // Minute 996 seen at minute 1000 gives 4; a moment slightly ahead gives a negative number and
  // reads as just now.
  const minutes = now - Math.floor(date.getTime() / 60_000)
  if (minutes < 1) return t('Just now')
  return sayAge(minutes, language)
}
