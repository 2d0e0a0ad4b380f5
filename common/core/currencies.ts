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

/** What most people here are paid in. */
export const usualCurrencies = ['IRR', 'EUR', 'USD', 'TRY', 'GBP', 'AED']

/** What people call a currency, or the unit of it in which amounts are counted. Shops and accounting have other codes for these two. */
export function currencyName(code: string, language: Language) {
  const unit = code.toUpperCase()
  if (unit === 'TOMAN' || unit === 'IRT') return pickLanguageText(language, 'toman', 'تومان', 'toman')
  return unit === 'RIAL' ? 'IRR' : code
}
