import { isInternational, phoneDigits } from '#common/account/phoneNumbers.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import type { TypedContact } from '#common/crm/customers/functions.ts'
import { readPhoneNumber } from '#common/crm/customers/readPhoneNumber.ts'

/** What stands behind a number in "+98 21 8877 6655 ext. 12". */
const EXTENSION = /(?:\b(?:ext(?:ension)?|x|dahili)\b|داخلی|#)[\s.:=]*(\d{1,7})$/i

/** A number without its extension, and that by itself. */
export function splitExtension(typed: string) {
  const value = typed.trim()
  const found = EXTENSION.exec(toLatinDigits(value))
  if (!found) return { value }
  const number = value.slice(0, found.index).trimEnd()
  return { value: /[,;]$/.test(number) ? number.slice(0, -1).trimEnd() : number, extension: found[1] }
}

/** Where these numbers are. There may be addresses among them. */
export const countriesOf = (keys: readonly string[]) => [
  ...new Set(keys.flatMap(key => (key.startsWith('+') && readPhoneNumber(key)?.country) || [])),
]

/** The same for the same number or address, however somebody has written it. Nothing if it is none. */
export function normalizeContact({ kind, value: typed, country }: Pick<TypedContact, 'kind' | 'value' | 'country'>) {
  if (kind === 'EMAIL') return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(typed.trim()) ? typed.trim().toLowerCase() : ''
  const { value } = splitExtension(typed)
  if (country || isInternational(value)) return readPhoneNumber(value, country)?.number ?? ''
  // Without a country, nobody can say where that is: it is as it is written.
  const digits = phoneDigits(value)
  return digits.length < 3 || digits.length > 20 ? '' : digits
}
