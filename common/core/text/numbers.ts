import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'

/** Calendar, digits and order as the readers of a language are used to them. */
export const locales: Record<Language, string> = {
  en: 'en-US-u-ca-gregory-nu-latn',
  fa: 'fa-IR-u-ca-persian-nu-arabext',
  tr: 'tr-TR-u-ca-gregory-nu-latn',
}

export const formatNumber = (value: number, language: Language, options: Intl.NumberFormatOptions = {}) =>
  intlFormatterPool.numberFormatter(locales[language], options).format(value)

/** For numbers that are names: a year, a code. */
export const toPersianDigits = (text: string) => text.replace(/\d/g, digit => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]!)

/** Persian and Arabic keyboards have digits of their own. */
export const toLatinDigits = (text = '') => text.replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) % 16))
