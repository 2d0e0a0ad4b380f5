import type { Decimal } from '#common/core/decimals.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { createCrmFormatters, usualConventions } from '#common/crm/foundation/display.ts'

/** A number, or an amount with all its digits and its currency. */
export function figureText(value: number | Decimal, language: Language, currency?: string) {
  if (typeof value === 'number') return formatNumber(value, language)
  return createCrmFormatters(usualConventions(language, 'gregorian', 'UTC'), language).money(value, currency)
}
