import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { type Digits, digitsOf, formatNumber, toPersianDigits } from '#common/core/text/numbers.ts'

/**
 * Each English text with what it says in Persian and in Turkish. Numbered slots take values: "Move {0} to {1}". Where it
 * says something else than elsewhere, `meaning` says what.
 */
export type Copy = Readonly<Record<string, readonly [persian: string, turkish: string, meaning?: string]>>

export type Value = string | number

/** As many values as the text has slots. */
export type Values<English extends string> = English extends `${string}{2}${string}`
  ? [Value, Value, Value, ...Value[]]
  : English extends `${string}{1}${string}`
    ? [Value, Value]
    : English extends `${string}{0}${string}`
      ? [Value]
      : []

/** Says an English text in the language that it was made for. */
export type Say<English extends string> = <Text extends English>(text: Text, ...values: Values<Text>) => string

const rightToLeft = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufeff]/
const leftToRight = /[\p{L}\d](?<![\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufeff])/u

/** A name in another script keeps its own direction, or it would turn the words around it. */
export const isolateForeign = (name: string, language: Language) =>
  (language === 'fa' ? leftToRight : rightToLeft).test(name) && !name.includes('\u2068') ? `\u2068${name}\u2069` : name

/** Numbers appear in the digits of the language, if the page has no others. */
export function fillSlots(text: string, values: readonly Value[], language: Language, digits = digitsOf(language)) {
  const options = digits === digitsOf(language) ? undefined : { numberingSystem: digits }
  return text.replace(/\{(\d)\}/g, (slot, index) => {
    const value = values[index]
    if (value === undefined) return slot
    if (typeof value === 'number') return formatNumber(value, language, options)
    if (/^\d+$/.test(value)) return digits === 'arabext' ? toPersianDigits(value) : value
    return isolateForeign(value, language)
  })
}

/** Makes the texts of a `copy.ts` speak: `textIn('fa')('Save')`. */
export function createText<const Texts extends Copy>(copy: Texts) {
  const speak =
    (language: Language, digits: Digits): Say<keyof Texts & string> =>
    (text, ...values) => {
      const [persian, turkish] = copy[text] ?? [] // a browser has only the texts of its own language
      return fillSlots(pickLanguageText(language, text, persian, turkish), values, language, digits)
    }
  const inDigits = (digits: Digits) => ({ en: speak('en', digits), fa: speak('fa', digits), tr: speak('tr', digits) })
  const spoken = { latn: inDigits('latn'), arabext: inDigits('arabext') }
  return (language: Language, digits = digitsOf(language)) => spoken[digits][language]
}
