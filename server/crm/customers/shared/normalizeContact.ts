import { isSupportedCountry, parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { isInternational, phoneDigits } from '#common/account/phoneNumbers.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import type { TypedContact } from '#common/crm/customers/functions.ts'

/** A number that can exist, in its country. */
function readNumber(value: string, country?: string) {
  const text = toLatinDigits(value).trim().replace(/^00/, '+')
  const number = parsePhoneNumberFromString(text, country && isSupportedCountry(country) ? country : undefined)
  return number?.isValid() ? number : undefined
}

/** Where these numbers are. There may be addresses among them. */
export const countriesOf = (keys: readonly string[]) => [
  ...new Set(keys.flatMap(key => (key.startsWith('+') && readNumber(key)?.country) || [])),
]

/** The same for the same number or address, however somebody has written it. Nothing if it is none. */
export function normalizeContact({ kind, value, country }: Pick<TypedContact, 'kind' | 'value' | 'country'>) {
  if (kind === 'EMAIL') return /^[^\s@]+@[^\s@]+$/.test(value.trim()) ? value.trim().toLowerCase() : ''
  if (country || isInternational(value)) return readNumber(value, country)?.number ?? ''
  // Without a country, nobody can say where that is: it is as it is written.
  const digits = phoneDigits(value)
  return digits.length < 3 || digits.length > 20 ? '' : digits
}
