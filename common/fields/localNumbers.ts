import { type Decimal, isDecimal } from '#common/core/decimals.ts'
import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber, locales, toLatinDigits } from '#common/core/text/numbers.ts'

/**
 * A number as somebody has typed it in their language, or undefined for what is none: "1,234.5", "1.234,5" in Turkish, or
 * "۱٬۲۳۴٫۵". The sign between thousands counts as the decimal one where no three digits follow: whoever types "12,5" in
 * English does not mean 125.
 */
export function parseLocalizedNumber(text: string, language: Language) {
  const standard = toStandardNumber(text, language)
  return /^[-+]?(\d+(?:\.\d*)?|\.\d+)(e[-+]?\d+)?$/i.test(standard) ? Number(standard) : undefined
}

/** In Turkish its sign stands first. */
const percent = /^[%٪]\s*(?=\p{Nd})|(?<=\p{Nd})\s*[%٪]$/u
/** It is no other number for being called one of a hundred. */
export const withoutPercent = (text: string) => text.trim().replace(percent, '')

/** The same for an exact number, of which no digit may be lost. */
export function parseLocalizedDecimal(text: string, language: Language): Decimal | undefined {
  const decimal = toStandardNumber(text, language)
    .replace(/^\+/, '')
    .replace(/^(-?)0+(?=\d)/, '$1')
    .replace(/^(-?)(?=\.)/, '$10')
    .replace(/\.$/, '')
  return isDecimal(decimal) ? decimal : undefined
}

/** An amount of money has no thousandths: strokes may stand between its thousands, as in the price "۸۵۰/۰۰۰". */
export function withoutStrokes(text: string) {
  const bare = toLatinDigits(text).replace(/[\s\p{Cf}]/gu, '')
  return /^[-+\u2212]?[1-9]\d{0,2}(\/\d{3})+$/.test(bare) ? bare.replaceAll('/', '') : text
}

/** With Latin digits and a full stop, if it is a number. */
export function toStandardNumber(text: string, language: Language) {
  // On a Persian keyboard a stroke stands for the decimal sign.
  const hasStroke = language === 'fa' || /[٠-٩۰-۹]/.test(text)
  const plain = toLatinDigits(text)
    .replace(/[\s_\u2066-\u2069\u200E\u200F]/g, '')
    .replace('\u2212', '-')
    .replace(/[.,]/g, sign => (language === 'tr' ? { '.': ',', ',': '.' }[sign]! : sign))
    .replaceAll('\u066C', ',')
    .replace(hasStroke ? '/' : '\u066B', '.')
    .replaceAll('\u066B', '.')
  const isFraction = /^[^.,]*,[^.,]*$/.test(plain) && !/^[-+]?[1-9]\d{0,2},\d{3}$/.test(plain)
  if (isFraction) return plain.replace(',', '.')
  // It is written as in another language, and would be taken for another number.
  const isForeign = /,(?!\d{3}(?!\d))|\.[^.]*,/.test(plain)
  return isForeign ? '' : plain.replaceAll(',', '')
}

/** As it is read: grouped, and with all that people have typed. */
export const formatLocalizedNumber = (value: number, language: Language) =>
  formatNumber(value, language, { maximumFractionDigits: 20 })

/** As it is typed: the same without signs between the thousands. */
export const typedNumber = (value: number, language: Language) =>
  intlFormatterPool.numberFormatter(locales[language], { useGrouping: false, maximumFractionDigits: 20 }).format(value)
