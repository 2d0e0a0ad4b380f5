import { isSupportedCountry, parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { toLatinDigits } from '#common/core/text/numbers.ts'

/** A number that can exist, in its country. */
export function readPhoneNumber(value: string, country?: string) {
  const text = toLatinDigits(value).trim().replace(/^00/, '+')
  const number = parsePhoneNumberFromString(text, country && isSupportedCountry(country) ? country : undefined)
  return number?.isValid() ? number : undefined
}
