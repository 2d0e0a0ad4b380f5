import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'

/** Calendar, digits and order as the readers of a language are used to them. */
export const locales: Record<Language, string> = {
  en: 'en-US-u-ca-gregory-nu-latn',
  fa: 'fa-IR-u-ca-persian-nu-arabext',
  tr: 'tr-TR-u-ca-gregory-nu-latn',
}

export type Digits = 'latn' | 'arabext'
export const digitsOf = (language: Language): Digits => (language === 'fa' ? 'arabext' : 'latn')

export function formatNumber(value: number, language: Language, options?: Intl.NumberFormatOptions) {
  // Most are small counts, and a page's first formatter takes longer than all that the page draws with it.
  if (!options && Number.isInteger(value) && value >= 0 && value < 1000)
    return language === 'fa' ? toPersianDigits(`${value}`) : `${value}`
  return intlFormatterPool.numberFormatter(locales[language], options ?? {}).format(value)
}

/** For numbers that are names: a year, a code. */
export const toPersianDigits = (text: string) => text.replace(/\d/g, digit => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]!)

/** Persian and Arabic keyboards have digits of their own. */
export const toLatinDigits = (text = '') => text.replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) % 16))
