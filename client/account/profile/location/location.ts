import { LOCATION_CITIES_BY_COUNTRY } from '#client/account/profile/location/cities.ts'
import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'
import { locales } from '#common/core/text/numbers.ts'
import { plainName } from '#common/core/text/timeZones.ts'

export interface Place {
  /** A region code, such as TR. */
  country: string
  /** The name of the city's time zone. */
  city: string
}

/** What a profile keeps of a place: "Istanbul, TR". It says the same to every reader, whatever their language. */
export const composeLocation = ({ country, city }: Place) => `${plainName(city)}, ${country}`

/** The place that a profile names, unless somebody has written it by hand. */
export function findPlace(location: string): Place | undefined {
  for (const [country, cities] of Object.entries(LOCATION_CITIES_BY_COUNTRY)) {
    const city = cities.find(city => composeLocation({ country, city }) === location)
    if (city) return { country, city }
  }
}

/** All countries, in the order of the language's dictionary. */
export function listCountries(language: Language) {
  const names = new Intl.DisplayNames(locales[language], { type: 'region' })
  const { compare } = new Intl.Collator(language)
  return Object.keys(LOCATION_CITIES_BY_COUNTRY)
    .map(code => ({ code, label: names.of(code) ?? code }))
    .sort((one, other) => compare(one.label, other.label))
}

/** Whether both names mean one time zone, as Asia/Kolkata and Asia/Calcutta do. */
export const isSameTimeZone = (one: string, other: string) => one === other || canonical(one) === canonical(other)

function canonical(timeZone: string) {
  try {
    return intlFormatterPool.dateTimeFormatter('en', { timeZone }).resolvedOptions().timeZone
  } catch {
    return timeZone
  }
}
