import type { Decimal } from '#common/core/decimals.ts'
import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber, locales } from '#common/core/text/numbers.ts'

/** A number, or an amount with all its digits and its currency. */
export function figureText(value: number | Decimal, language: Language, currency?: string) {
  if (typeof value === 'number') return formatNumber(value, language)
  const exact = intlFormatterPool.numberFormatter(locales[language], { maximumFractionDigits: 20 })
  return `${exact.format(value as `${number}`)} ${currency ?? ''}`.trim()
}
