import type { Language } from '#common/core/text/language.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'

const form = /^-?(\d+|\d{1,3}([,٬]\d{3})+)(\.\d+)?$/

/** An amount as people type it, in the digits of any of our languages. Null for what is none, or can't be counted exactly. */
export function parseProcessAmount(value: unknown) {
  if (typeof value !== 'number' && typeof value !== 'string') return null
  const text = toLatinDigits(String(value)).trim().replace('٫', '.')
  const amount = form.test(text) ? Number(text.replace(/[,٬]/g, '')) : NaN
  return Math.abs(amount) <= Number.MAX_SAFE_INTEGER ? amount : null
}

/** The same as somebody writes it in their language: in Turkish a point stands between thousands, and a comma before fractions. */
export const parseAmountIn = (language: Language, text: string) =>
  parseProcessAmount(language === 'tr' ? text.replaceAll('.', ',').replace(/,(?!\d{3}(?!\d))/, '.') : text)
