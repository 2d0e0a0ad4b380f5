import { findPhoneCountry, internationalPhone, isInternational, phoneDigits } from '#common/account/phoneNumbers.ts'
import type { TypedContact } from '#common/crm/customers/functions.ts'

/** The same for the same number or address, however somebody has written it. Nothing if it is none. */
export function normalizeContact({ kind, value, country }: Pick<TypedContact, 'kind' | 'value' | 'country'>) {
  if (kind === 'EMAIL') return /^[^\s@]+@[^\s@]+$/.test(value.trim()) ? value.trim().toLowerCase() : ''
  const digits = phoneDigits(value)
  if (digits.length < 3 || digits.length > 20) return ''
  // Without a country, nobody can say where that is: it is as it is written.
  return country || isInternational(value) ? internationalPhone(value, findPhoneCountry(country ?? '')) : digits
}
