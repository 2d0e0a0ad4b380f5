import { guessPhoneCountry, isInternational } from '#common/account/phoneNumbers.ts'
import type { TypedContact } from '#common/crm/customers/functions.ts'
import type { CustomerContactPoint } from '#common/crm/customers/records.ts'

/** A number as people write it at home belongs to the country that it was saved with. */
export function typedAs({ kind, value, normalized_value, label, extension }: CustomerContactPoint): TypedContact {
  const isNational = kind === 'PHONE' && normalized_value.startsWith('+') && !isInternational(value)
  return { kind, value, label, extension, ...(isNational && { country: guessPhoneCountry(normalized_value).code }) }
}
