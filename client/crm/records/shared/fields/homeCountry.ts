import { SMS_COUNTRIES } from '#common/account/phoneNumbers.ts'
import type { Language } from '#common/core/text/language.ts'

/** Newer browsers know which time zones a country has. */
const zonesOf = (code: string) => {
  const place = new Intl.Locale('und', { region: code }) as Intl.Locale & {
    getTimeZones?: () => string[]
    timeZones?: string[]
  }
  return place.getTimeZones?.() ?? place.timeZones ?? []
}

/** Where a number of home is, as long as nobody has said otherwise. Many have a browser that speaks like another country. */
export function homeCountry(language: Language, timeZone: string) {
  const here = SMS_COUNTRIES.find(({ code }) => zonesOf(code).includes(timeZone))
  if (here) return here.code
  const region = new Intl.Locale(navigator.language).region
  const known = SMS_COUNTRIES.find(({ code }) => code === region)?.code
  return known ?? { fa: 'IR', tr: 'TR', en: '' }[language]
}
