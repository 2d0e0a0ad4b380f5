import { useLanguage } from '#client/core/text/useLanguage.ts'
import { codeOfUnit, currencyName } from '#common/core/currencies.ts'

/** What accounting counts an amount in. Rials and tomans are two units of one currency: nobody should take one for the other. */
export function useUnitName() {
  const { language } = useLanguage()
  return ({ currency, amountUnit }: { currency?: string | null; amountUnit?: string | null }) => {
    const unit = codeOfUnit({ currency, amountUnit })
    if (unit === 'TOMAN' || unit === 'IRR') return currencyName(unit, language)
    return [currency, amountUnit !== currency && amountUnit].filter(Boolean).join(' · ')
  }
}
