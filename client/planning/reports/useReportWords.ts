import { useToday } from '#client/core/text/clock.ts'
import { useShortDay } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import type { Day } from '#common/core/days.ts'
import { sayDuration, sayShortly } from '#common/core/text/durations.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** Says days, lengths of time and shares in as little room as tables have. What nobody knows is empty. */
export function useReportWords() {
  const t = useText()
  const { language } = useLanguage()
  const shortDay = useShortDay()
  const today = useToday()
  return {
    day: (day: Day) => shortDay(day, today),
    days: (value: number | null) =>
      value === null ? '' : formatNumber(value, language, { style: 'unit', unit: 'day', unitDisplay: 'long' }),
    length: (minutes: number | null) => (minutes === null ? '' : sayShortly(minutes, language)),
    /** In whole words, for a figure with room around it. There is none for hours that the person may not see. */
    duration: (minutes: number | null) => (minutes === null ? t('Not open to you') : sayDuration(minutes, language)),
    percent: (value: number | null) =>
      value === null ? '' : formatNumber(value / 100, language, { style: 'percent', maximumFractionDigits: 0 }),
  }
}
