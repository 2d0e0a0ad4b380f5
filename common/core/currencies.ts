import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/** Those that are not paid in hundredths. Browsers do not agree on all of them, and a sum is the same everywhere. */
const places: { [currency: string]: number } = {
  ...Object.fromEntries(
    'BIF CLP DJF GNF IRR ISK JPY KMF KRW PYG RWF UGX VND VUV XAF XOF XPF'.split(' ').map(c => [c, 0]),
  ),
  TOMAN: 0, // it only shows rial
  ...Object.fromEntries('BHD IQD JOD KWD LYD OMR TND'.split(' ').map(c => [c, 3])),
}
export const minorDigitsOf = (currency: string) => places[currency] ?? 2

interface Counted {
  currency?: string | null
  /** In what amounts are counted, where that is another thing: tomans are ten rials. Some systems say no more than the currency. */
  amountUnit?: string | null
}

/** Rials are called by their name or by their code. Tomans are something else. */
export function codeOfUnit({ currency, amountUnit }: Counted) {
  const unit = (amountUnit || currency || '').toUpperCase()
  return unit === 'RIAL' ? 'IRR' : unit
}

/** An amount as another unit of the same money counts it: tomans are ten rials. Nothing can be said of other money. */
export function countIn(wanted: string, amount: number, currency: string) {
  const [own, other] = [currency, wanted].map(code =>
    code === 'TOMAN' ? (['IRR', 10] as const) : ([code, 1] as const),
  )
  return own![0] === other![0] ? (amount * own![1]) / other![1] : undefined
}

/** Whether amounts are counted in the same, so that they can be added up. */
export const isSameUnit = (one: Counted, other: Counted) =>
  one.currency === other.currency && codeOfUnit(one) === codeOfUnit(other)

/** With how many places amounts are paid that are counted so. */
export const placesOfUnit = (counted: Counted) => places[codeOfUnit(counted)] ?? minorDigitsOf(counted.currency ?? '')

/** What most people here are paid in. */
export const usualCurrencies = ['IRR', 'EUR', 'USD', 'TRY', 'GBP', 'AED']

/** What people call a currency, or the unit of it in which amounts are counted. Shops and accounting have other codes for these two. */
export function currencyName(code: string, language: Language) {
  const unit = codeOfUnit({ currency: code })
  if (unit === 'TOMAN' || unit === 'IRT') return pickLanguageText(language, 'toman', 'تومان', 'toman')
  return unit === 'IRR' ? unit : code
}

/** The same for those who speak of money without accounts: there, rials have a name too. */
export function spokenCurrency(code: string, language: Language) {
  if (code === 'TOMAN') return pickLanguageText(language, 'Toman', 'تومان')
  return code === 'RIAL' || code === 'IRR' ? pickLanguageText(language, 'Rial', 'ریال', 'Riyal') : code
}
