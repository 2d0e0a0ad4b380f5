import { useCallback } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'
import { formatTaskDuration } from '#common/tasks/taskDuration.ts'

/** Says minutes as "1 hour 5 minutes", and what nobody knows as "—". */
export function useDuration() {
  const { language } = useLanguage()
  return useCallback(
    (minutes: number | null | undefined) => {
      if (minutes === null || minutes === undefined) return '—'
      const text = formatTaskDuration(Math.round(minutes), language)
      return language === 'fa' ? toPersianDigits(text) : text
    },
    [language],
  )
}
