import type { Language } from '#common/core/text/language.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** In which currency somebody most likely counts who has chosen none. */
export function localCurrency(language: Language) {
  const zone = browserTimeZone()
  if (language === 'fa' || zone === 'Asia/Tehran') return 'IRR'
  if (language === 'tr' || zone === 'Europe/Istanbul') return 'TRY'
  return zone.startsWith('Europe/') ? 'EUR' : 'USD'
}
