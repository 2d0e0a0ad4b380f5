import { useMinute } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/tasks/copy.ts'
import { toDayKey } from '#common/core/days.ts'

/** How long ago something was: "4 min", "3 h", "Yesterday". It goes on while the page stays open. */
export function useAgeLabel(moment: string | null | undefined, today: string) {
  const t = useText()
  const dayLabel = useDayLabel()
  const now = useMinute()
  const date = new Date(moment ?? NaN)
  if (Number.isNaN(date.getTime())) return ''
  const day = toDayKey(date)
  if (day !== today) return dayLabel(day, today)
  const minutes = now - Math.floor(date.getTime() / 60_000)
  if (minutes < 1) return t('Just now')
  return minutes < 60 ? t('{0} min', minutes) : t('{0} h', Math.floor(minutes / 60))
}
