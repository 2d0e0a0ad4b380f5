import { useCallback } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { sayDuration } from '#common/time/sayDuration.ts'

/** Says minutes as "1 hour 5 minutes", and what nobody knows as "—". */
export function useDuration() {
  const { language } = useLanguage()
  return useCallback(
    (minutes: number | null | undefined) => {
      return minutes === null || minutes === undefined ? '—' : sayDuration(minutes, language)
    },
    [language],
  )
}
