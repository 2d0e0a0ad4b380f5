import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { sayDuration } from '#common/time/sayDuration.ts'

/** "1h 5m", for columns of hours. The seconds that are left over do not show. */
export function formatTrackedDuration(seconds: number, language: Language = 'en') {
  const minutes = Math.floor(seconds / 60)
  if (language === 'fa') return sayDuration(minutes, language)
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  const [hour, minute] = language === 'tr' ? [' sa', ' dk'] : ['h', 'm']
  return hours ? `${formatNumber(hours, language)}${hour} ${rest}${minute}` : `${rest}${minute}`
}
