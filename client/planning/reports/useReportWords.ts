import { useToday } from '#client/core/text/clock.ts'
import { useShortDay } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import type { Day } from '#common/core/days.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { sayDuration } from '#common/time/sayDuration.ts'

/** Says days, lengths of time and shares in as little room as tables have. What nobody knows is empty. */
export function useReportWords() {
  const t = useText()
  const { language } = useLanguage()
  const shortDay = useShortDay()
  const today = useToday()
  const unit = (value: number, unit: 'day' | 'hour' | 'minute') =>
    formatNumber(value, language, { style: 'unit', unit, unitDisplay: unit === 'day' ? 'long' : 'short' })
  return {
    day: (day: Day) => shortDay(day, today),
    days: (value: number | null) => (value === null ? '' : unit(value, 'day')),
    length: (minutes: number | null) => {
      if (minutes === null) return ''
      const whole = Math.round(minutes)
      const [hours, rest] = [Math.floor(whole / 60), whole % 60]
      return [hours > 0 && unit(hours, 'hour'), (rest > 0 || !hours) && unit(rest, 'minute')].filter(Boolean).join(' ')
    },
    /** In whole words, for a figure with room around it. There is none for hours that the person may not see. */
    duration: (minutes: number | null) => (minutes === null ? t('Not open to you') : sayDuration(minutes, language)),
    percent: (value: number | null) =>
      value === null ? '' : formatNumber(value / 100, language, { style: 'percent', maximumFractionDigits: 0 }),
  }
}
